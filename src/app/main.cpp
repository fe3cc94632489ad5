#include "base/Log.h"

int main() { pino::log::Info("pinochle"); }
