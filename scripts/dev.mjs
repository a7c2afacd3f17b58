import './node-version.mjs';
import { spawn } from 'node:child_process';
import { createServer, request } from 'node:http';
import { connect } from 'node:net';
import { createInterface } from 'node:readline';
import { pipeline } from 'node:stream';
import { installMissing } from './install.mjs';
import { nodeTool, root } from './run.mjs';

// Not the address of `npm start`, where the browser keeps a built application.
const port = Number(process.env.MERADIN_PORT ?? 4200);

await installMissing();

const [serverPort, bundlerPort] = [await freePort(), await freePort()];
const starting = new Set([serverPort, bundlerPort]);
start(nodeTool('tsx/dist/cli.mjs', 'watch', '--clear-screen=false', 'apps/server/src/main.ts'), root, {
  MERADIN_PORT: String(serverPort),
  MERADIN_STRICT: '1',
});
start(nodeTool('expo/bin/cli', 'start', '--web', '--port', String(bundlerPort)), `${root}apps/cashier`, {
  EXPO_OFFLINE: '1',
  EXPO_NO_TELEMETRY: '1',
  // Otherwise it fetches a debugger program in the background and announces itself in the network.
  EXPO_UNSTABLE_HEADLESS: '1',
  BROWSER: 'none',
});

const portFor = (path) => (/^\/(v1|r)\//.test(path) ? serverPort : bundlerPort);

const door = createServer((incoming, answer) => {
  const { url, method, headers } = incoming;
  const passedOn = request({ port: portFor(url), path: url, method, headers }, (response) => {
    answer.writeHead(response.statusCode, response.headers);
    // Event streams end when either side does.
    pipeline(response, answer, () => {});
  });
  passedOn.on('error', () => {
    if (!answer.headersSent) answer.writeHead(502).end('Still starting; reload in a moment.');
  });
  incoming.pipe(passedOn);
});

// The bundler tells an open page of each change over a web socket.
door.on('upgrade', ({ url, method, headers }, socket, head) => {
  const bundler = connect(portFor(url), () => {
    const lines = Object.entries(headers).map(([name, value]) => `${name}: ${value}`);
    bundler.write(`${method} ${url} HTTP/1.1\r\n${lines.join('\r\n')}\r\n\r\n`);
    bundler.write(head);
    socket.pipe(bundler).pipe(socket);
  });
  socket.on('error', () => bundler.destroy());
  bundler.on('error', () => socket.destroy());
});

door.on('error', ({ message }) => {
  console.error(`The address is not free: ${message}`);
  process.exit(1);
});
door.listen(port, 'localhost');

// Each way to end this process ends the two others with it.
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => process.exit());

function start([program, ...args], cwd, settings) {
  const child = spawn(program, args, {
    cwd,
    env: { ...process.env, ...settings },
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  createInterface(child.stdout).on('line', tell);
  child.on('exit', (code) => process.exit(code ?? 1));
  process.on('exit', () => child.kill());
}

/** Passes on what the two say, but for their own addresses: people need one, also for the server's pages. */
function tell(line) {
  const opened = [serverPort, bundlerPort].find((own) => line.includes(`http://localhost:${own}`));
  if (!opened) console.log(line);
  else if (line.includes('/v1/')) console.log(line.replaceAll(`:${opened}/`, `:${port}/`));
  else if (starting.delete(opened) && !starting.size) {
    console.log(`Meradin, reloading on change: http://localhost:${port}`);
  }
}

function freePort() {
  return new Promise((resolve) => {
    const probe = createServer().listen(0, '127.0.0.1', () => {
      const { port: free } = probe.address();
      probe.close(() => resolve(free));
    });
  });
}
