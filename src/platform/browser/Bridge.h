#pragma once
#include <cstdlib>
#include <memory>
#include <string>

// What bridge.js does for the client. Texts that it returns are the caller's.
extern "C" {
void page_request_begin(int id, bool isMultipart);
void page_request_field(int id, const char* name, const char* value);
void page_request_file(int id, const char* field, const char* name, const char* type, const void* data, std::size_t size);
void page_request_send(int id, const char* url, bool isPost, double maxSize, double longestSilence);
void page_request_abort(int id);

void page_socket_open(int id, const char* address);
void page_socket_send(int id, const void* data, std::size_t size);
void page_socket_close(int id);

void page_sound_load(const char* name, const void* file, std::size_t size);
void page_sound_start(int voice, const char* name, float volume, bool loops);
void page_sound_volume(int voice, float volume);
void page_sound_stop(int voice);
bool page_sound_plays(int voice);
void page_vibrate();

char* page_stored(const char* key); // none: null
bool page_store(const char* key, const char* value);

void page_place_keyboard(float x, float y, float width, float height); // in parts of the canvas, from its top
void page_show_keyboard(const char* kind);
void page_hide_keyboard();
void page_write(const char* text, int start, int end); // into the page's text field, with what is selected there
void page_copy(const char* text);
void page_paste(); // page_on_paste follows

// By the system's share sheet; false: as a download.
bool page_share(const char* name, const void* data, std::size_t size, const char* message, const char* subject);

void page_choose_file();

void page_load_font(char32_t character); // one that has it, if there is one; page_on_fonts follows

void page_open(const char* address); // in another tab
void page_fill_screen(bool isFull);
bool page_fills_screen();

// How the device is held, and turning the screen with it, between page_on_turning(true) and (false).
int page_held();
bool page_may_turn();
void page_turn(int way);

char* page_setting(const char* name);
char* page_trace();
float page_covered(int edge); // in pixels of the canvas: left, bottom, right, top
}

// Marks what bridge.js calls.
#define CALLED_BY_PAGE extern "C" __attribute__((used))

namespace pino {

void ShowWritten(); // after each frame: the page's text field holds what the client's does

inline std::string TakeText(char* text) {
    const std::unique_ptr<char, decltype(&std::free)> kept(text, std::free);
    return text ? text : "";
}
inline std::string PageSetting(const char* name) { return TakeText(page_setting(name)); }

} // namespace pino
