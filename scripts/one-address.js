// In development the app and the local school share one address: the bundler proxies the school's paths.
const http = require('node:http');
const net = require('node:net');

/**
 * The name must end there: /api, /api/x and /api?x match, but /apix goes to the bundler.
 */
const SCHOOL_PATHS = /^\/(api|static|store|pages|control|im)(\/|\?|$)/;

function forwardToSchool(config, origin) {
  const school = new URL(origin);
  const forward = (req, res) => {
    const proxied = http.request(
      { host: school.hostname, port: school.port, path: req.url, method: req.method, headers: req.headers },
      (answer) => {
        // Status and headers go back as they came, and the body is streamed, not collected.
        res.writeHead(answer.statusCode, answer.headers);
        answer.pipe(res);
      },
    );
    proxied.on('error', () => {
      res.writeHead(502);
      res.end();
    });
    req.pipe(proxied);
  };
  // Node has already parsed the upgrade request, so it is written again as text for the school.
  // `head` holds bytes that came after the headers and must follow them, before the two sockets
  // are joined in both directions.
  const tunnel = (req, socket, head) => {
    const requestLine = `${req.method} ${req.url} HTTP/1.1\r\n`;
    const headers = Object.entries(req.headers).map(([name, value]) => `${name}: ${value}\r\n`);
    const target = net.connect(school.port, school.hostname, () => {
      target.write(`${requestLine}${headers.join('')}\r\n`);
      target.write(head);
      target.pipe(socket).pipe(target);
    });
    // destroy() returns the socket, which is truthy, so an error on either side ends both.
    for (const end of [target, socket]) end.on('error', () => target.destroy() && socket.destroy());
  };

  let server;
  // The bundler closes every WebSocket that it doesn't know, so those of the school are handled before its listeners.
  const handleUpgrades = (running) => {
    // Called for each HTTP request, but a server is changed only once. Otherwise the handler below
    // would be among `others` and wrap itself again.
    if (running === server) return;
    server = running;
    const others = server.listeners('upgrade');
    server.removeAllListeners('upgrade');
    server.on('upgrade', (req, socket, head) => {
      if (SCHOOL_PATHS.test(req.url)) return tunnel(req, socket, head);
      for (const listener of others) listener.call(server, req, socket, head);
    });
  };
  // The running server is reached through a request's socket, so upgrades are taken over from the
  // first HTTP request on.
  config.server.enhanceMiddleware = (bundler) => (req, res, next) => {
    handleUpgrades(req.socket.server);
    return SCHOOL_PATHS.test(req.url) ? forward(req, res) : bundler(req, res, next);
  };
}

module.exports = { forwardToSchool };
