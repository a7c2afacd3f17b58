const { existsSync, readFileSync, writeFileSync } = require('node:fs');
const { join } = require('node:path');
const esbuild = require('esbuild');

const target = join(__dirname, 'bookScript.js');

/** @type {import('esbuild').BuildOptions} */
const options = {
  entryPoints: [join(__dirname, 'page/mountMenuBook.ts')],
  bundle: true,
  minify: true,
  write: false,
  format: 'iife',
  globalName: 'MenuBook',
  // Tablets that get no updates any more.
  target: 'chrome90',
  resolveExtensions: ['.web.ts', '.ts'],
};

function keep({ outputFiles: [program] = [] }) {
  const text = `export const BOOK_JS = ${JSON.stringify(program?.text)};\n`;
  // The bundler starts anew for each file that is written.
  if (!existsSync(target) || readFileSync(target, 'utf8') !== text) writeFileSync(target, text);
}

/** The guests' page is a program of its own, which the till carries as a text. */
exports.bundleBookScript = () => keep(esbuild.buildSync(options));

/** For `npm run dev`, where a saved file shows at once. */
exports.followBookScript = async () => {
  const plugin = {
    name: 'keep',
    setup: (build) => build.onEnd((result) => result.errors.length === 0 && keep(result)),
  };
  await (await esbuild.context({ ...options, plugins: [plugin] })).watch();
};
