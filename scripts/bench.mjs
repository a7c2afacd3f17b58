import './node-version.mjs';
import { existsSync, readdirSync } from 'node:fs';
import { needWeb } from './build-web.mjs';
import { installMissing } from './install.mjs';
import { root, run } from './run.mjs';

const folders = ['packages/domain/bench', 'apps/server/bench', 'apps/cashier/bench'];
const word = process.argv[2] ?? '';

await installMissing();

const files = folders
  .filter((folder) => existsSync(root + folder))
  .flatMap((folder) => readdirSync(root + folder).map((name) => `${folder}/${name}`))
  .filter((file) => file.endsWith('.ts'));

const line = (name, median, limit, verdict) =>
  console.log(`${name.padEnd(60)}${median.padStart(12)}${limit.padStart(12)}  ${verdict}`);
const amount = (value, unit) => `${value.toFixed(value < 10 ? 2 : 0)} ${unit}`;

if (files.some((file) => file.startsWith('apps/cashier/'))) await needWeb();

line('', 'median', 'limit', '');
// One after the other, each in a process of its own: none measures what another left behind.
for (const file of files) {
  const { ok, output } = await run([
    process.execPath,
    '--import',
    'tsx',
    'scripts/bench-file.mjs',
    file,
    word,
  ]);
  const measured = output.split('\n').filter((text) => text.startsWith('measured '));
  for (const { name, median, limit, unit } of measured.map((text) =>
    JSON.parse(text.slice('measured '.length)),
  )) {
    const holds = limit === undefined || median <= limit;
    if (!holds) process.exitCode = 1;
    line(
      name,
      amount(median, unit),
      limit === undefined ? '' : amount(limit, unit),
      limit === undefined ? '' : holds ? 'holds' : 'TOO MUCH',
    );
  }
  if (!ok) {
    process.exitCode = 1;
    console.error(`${file} failed:\n${output}`);
  }
}
