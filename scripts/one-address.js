// During development the app and the school share one address: the bundler passes the school's paths on to it.
const http = require('node:http');
const net = require('node:net');

const OURS = /^\/(api|static|store|pages|control|im)(\/|\?|$)/;

function forwardToSchool(config, origin) {
  const school = new URL(origin);
  const forward = (req, res) => {
    const passed = http.request(
      { host: school.hostname, port: school.port, path: req.url, method: req.method, headers: req.headers },
      (answer) => {
        res.writeHead(answer.statusCode, answer.headers);
        answer.pipe(res);
      },
    );
    passed.on('error', () => {
      res.writeHead(502);
      res.end();
    });
    req.pipe(passed);
  };
  const tunnel = (req, socket, head) => {
    const line = `${req.method} ${req.url} HTTP/1.1\r\n`;
    const headers = Object.entries(req.headers).map(([name, value]) => `${name}: ${value}\r\n`);
    const to = net.connect(school.port, school.hostname, () => {
      to.write(`${line}${headers.join('')}\r\n`);
      to.write(head);
      to.pipe(socket).pipe(to);
    });
    for (const end of [to, socket]) end.on('error', () => to.destroy() && socket.destroy());
  };

  let server;
  // The bundler closes every WebSocket that it does not know, so ours are taken over before it sees them.
  const takeOver = (running) => {
    if (running === server) return;
    server = running;
    const others = server.listeners('upgrade');
    server.removeAllListeners('upgrade');
    server.on('upgrade', (req, socket, head) => {
      if (OURS.test(req.url)) return tunnel(req, socket, head);
      for (const listener of others) listener.call(server, req, socket, head);
    });
  };
  config.server.enhanceMiddleware = (bundler) => (req, res, next) => {
    takeOver(req.socket.server);
    return OURS.test(req.url) ? forward(req, res) : bundler(req, res, next);
  };
}

module.exports = { forwardToSchool };
