// Imported first by every command: an old Node would otherwise fail with riddles.
import { readFileSync } from 'node:fs';

const { engines } = JSON.parse(readFileSync(new URL('../package.json', import.meta.url), 'utf8'));
const needed = engines.node.replace('>=', '');

if (process.versions.node.localeCompare(needed, 'en', { numeric: true }) < 0) {
  console.error(`Meradin needs Node ${needed} or later; this is Node ${process.versions.node}.`);
  process.exit(1);
}
