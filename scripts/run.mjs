import { spawn } from 'node:child_process';
import { fileURLToPath } from 'node:url';

export const root = fileURLToPath(new URL('..', import.meta.url));

/**
 * Runs a command in silence and answers how it ended and what it said.
 * @param {string[]} command the program and its arguments
 * @param {import('node:child_process').SpawnOptions} [options]
 * @returns {Promise<{ ok: boolean, output: string }>}
 */
export function run([program, ...args], options) {
  return new Promise((resolve) => {
    // What is kept for later is read where this process writes: in colour only in a terminal.
    const env = { ...process.env, [process.stdout.isTTY ? 'FORCE_COLOR' : 'NO_COLOR']: '1' };
    const child = spawn(program, args, { cwd: root, env, stdio: ['ignore', 'pipe', 'pipe'], ...options });
    let output = '';
    const listen = (stream) => {
      stream.setEncoding('utf8');
      stream.on('data', (text) => {
        output += text;
      });
    };
    listen(child.stdout);
    listen(child.stderr);
    child.on('error', (error) => resolve({ ok: false, output: `${output}${error.message}\n` }));
    child.on('close', (code, signal) => {
      if (signal) output += `${program} was ended by ${signal}\n`;
      resolve({ ok: code === 0, output });
    });
  });
}

/** The command line of a tool written for Node: works on every system, with no shell in between. */
export const nodeTool = (file, ...args) => [process.execPath, `${root}node_modules/${file}`, ...args];
