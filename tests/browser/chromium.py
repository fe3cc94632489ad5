"""Drives a headless Chromium through its debugging pipe."""
import base64, json, os, select, subprocess, time


class Chromium:
    def __init__(self, profile, size, is_phone=False):
        read_commands, self.commands = os.pipe()
        self.answers, write_answers = os.pipe()

        def connect():  # the browser reads from 3 and writes to 4
            ends = os.dup(read_commands), os.dup(write_answers)
            os.dup2(ends[0], 3), os.dup2(ends[1], 4)

        self.process = subprocess.Popen(
            ['chromium', '--headless=new', '--no-sandbox', '--remote-debugging-pipe', '--use-angle=swiftshader',
             '--enable-unsafe-swiftshader', '--ignore-gpu-blocklist', f'--user-data-dir={profile}', 'about:blank'],
            preexec_fn=connect, close_fds=False, stdout=subprocess.DEVNULL, stderr=subprocess.DEVNULL)
        os.close(read_commands), os.close(write_answers)
        self.size, self.is_phone = size, is_phone
        self.buffer, self.last, self.session, self.errors = b'', 0, None, []
        page = next(t for t in self.call('Target.getTargets')['targetInfos'] if t['type'] == 'page')
        self.session = self.call('Target.attachToTarget', targetId=page['targetId'], flatten=True)['sessionId']
        for domain in 'Page', 'Runtime', 'Network':
            self.call(domain + '.enable')
        # No more pixels than needed: there may be no graphics card.
        self.call('Emulation.setDeviceMetricsOverride', width=size[0], height=size[1], deviceScaleFactor=1, mobile=is_phone)
        self.call('Emulation.setTouchEmulationEnabled', enabled=is_phone)

    def close(self):
        self.call('Browser.close')
        self.process.wait(20)

    def call(self, method, **parameters):
        self.last += 1
        message = {'id': self.last, 'method': method, 'params': parameters}
        if self.session and not method.startswith(('Browser.', 'Target.')):
            message['sessionId'] = self.session
        os.write(self.commands, json.dumps(message).encode() + b'\0')
        while True:
            answer = self.hear(60)
            if answer is None:
                raise TimeoutError(method)
            if answer.get('id') == self.last:
                if 'error' in answer:
                    raise RuntimeError(f'{method}: {answer["error"]}')
                return answer['result']

    def hear(self, seconds):
        while b'\0' not in self.buffer:
            if not select.select([self.answers], [], [], seconds)[0]:
                return None
            self.buffer += os.read(self.answers, 1 << 20) or b'{"method": "ended"}\0'
        text, self.buffer = self.buffer.split(b'\0', 1)
        message = json.loads(text)
        parameters = message.get('params', {})
        if message.get('method') == 'Runtime.exceptionThrown':
            self.errors.append(parameters['exceptionDetails']['exception'].get('description', '?'))
        if message.get('method') == 'Runtime.consoleAPICalled' and parameters['type'] == 'error':
            self.errors.append(' '.join(str(a.get('value', a.get('description'))) for a in parameters['args']))
        if message.get('method') == 'ended':
            raise RuntimeError('the browser has ended')
        return message

    def wait(self, seconds):
        end = time.monotonic() + seconds
        while (left := end - time.monotonic()) > 0:
            self.hear(left)

    def evaluate(self, expression):
        answer = self.call('Runtime.evaluate', expression=expression, returnByValue=True, awaitPromise=True)
        if 'exceptionDetails' in answer:
            raise RuntimeError(str(answer['exceptionDetails']))
        return answer['result'].get('value')

    # By touch on a phone, otherwise by mouse; from 0 to 1 from the upper left corner.
    def press(self, x, y):
        x, y = x * self.size[0], y * self.size[1]
        if self.is_phone:
            self.call('Input.dispatchTouchEvent', type='touchStart', touchPoints=[{'x': x, 'y': y}])
            self.wait(0.05)
            self.call('Input.dispatchTouchEvent', type='touchEnd', touchPoints=[])
            return
        self.call('Input.dispatchMouseEvent', type='mouseMoved', x=x, y=y)
        self.call('Input.dispatchMouseEvent', type='mousePressed', x=x, y=y, button='left', clickCount=1)
        self.wait(0.05)
        self.call('Input.dispatchMouseEvent', type='mouseReleased', x=x, y=y, button='left', clickCount=1)

    def picture(self, path):
        with open(path, 'wb') as file:
            file.write(base64.b64decode(self.call('Page.captureScreenshot')['data']))
