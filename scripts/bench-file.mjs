// Measures the benches of one file and writes a line for each.
import { performance } from 'node:perf_hooks';
import { pathToFileURL } from 'node:url';
import { root } from './run.mjs';

const ENOUGH_MS = 1000;
const MIN_RUNS = 7;

const [file, word] = process.argv.slice(2);
const { benches } = file.startsWith('apps/cashier/')
  ? await loadAsBrowser(file)
  : await import(pathToFileURL(root + file));

for (const bench of benches.filter(({ name }) => name.includes(word))) {
  await bench.setup?.();
  const median = await measure(bench.run);
  await bench.teardown?.();
  const [unit, limit] = [
    ['kB', bench.limitKb],
    ['×', bench.limitTimes],
    ['ms', bench.limitMs],
  ].find(([unit, limit]) => limit !== undefined || unit === 'ms');
  console.log(`measured ${JSON.stringify({ name: bench.name, median, limit, unit })}`);
}
process.exit();

/** The median time of a run, or of the numbers that it answers: a page measures itself better than we could. */
async function measure(run) {
  const values = [];
  await run();
  const began = performance.now();
  while (values.length < MIN_RUNS || performance.now() - began < ENOUGH_MS) {
    const start = performance.now();
    const answer = await run();
    values.push(typeof answer === 'number' ? answer : performance.now() - start);
  }
  return values.sort((a, b) => a - b)[values.length >> 1];
}

/** The application's modules mean what they mean in a browser, as in its tests. */
async function loadAsBrowser(path) {
  const { createServer, createServerModuleRunner } = await import('vite');
  const vite = await createServer({
    root: `${root}apps/cashier`,
    configFile: `${root}apps/cashier/vitest.config.mts`,
    server: { middlewareMode: true, hmr: false, watch: null },
    ssr: { noExternal: [/^react-native/, /^expo/] },
    logLevel: 'error',
  });
  return createServerModuleRunner(vite.environments.ssr).import(root + path);
}
