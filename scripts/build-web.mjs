import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { cp, mkdir, readFile, rename, rm, writeFile } from 'node:fs/promises';
import { dirname } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';
import { exportBundle } from './export-bundle.mjs';
import { bundleFingerprint } from './fingerprint.mjs';
import { withProgress } from './progress.mjs';
import { root } from './run.mjs';

const served = `${root}apps/cashier/dist`;
const stamp = `${root}.cache/web-build.json`;

/** True when the browser application that is served was built from the sources as they are. */
export function isWebBuilt() {
  try {
    const { fingerprint, build } = JSON.parse(readFileSync(stamp, 'utf8'));
    const shell = JSON.parse(readFileSync(`${served}/shell.json`, 'utf8'));
    return shell.build === build && fingerprint === bundleFingerprint();
  } catch {
    return false;
  }
}

/** For commands that need the application: builds it if it is stale, or ends them. */
export async function needWeb() {
  if (isWebBuilt()) return;
  const { ok, output } = await withProgress('Building the browser application', buildWeb);
  if (ok) return;
  console.error(`${output}\nThe browser application could not be built.`);
  process.exit(1);
}

/** Builds the browser application beside the one that is served, then puts it in its place. */
export async function buildWeb() {
  const fingerprint = bundleFingerprint();
  const made = `${root}.cache/web-${process.pid}`;
  try {
    const result = await exportBundle('web', made);
    if (!result.ok) return result;
    const build = new Date().toISOString().replace(/\D/g, '').slice(0, 14);
    await finish(made, build);
    await putInPlace(made);
    await writeFile(stamp, JSON.stringify({ fingerprint, build }));
    return result;
  } finally {
    await rm(made, { recursive: true, force: true });
  }
}

async function finish(folder, build) {
  const page = await readFile(`${folder}/index.html`, 'utf8');
  await writeFile(
    `${folder}/index.html`,
    page.replace('name="meradin-build" content=""', `name="meradin-build" content="${build}"`),
  );
  await rm(`${folder}/metadata.json`, { force: true });
  const files = filesOf(folder).map((file) => (file === '/index.html' ? '/' : file));
  await keepFormerScripts(folder);
  await writeFile(`${folder}/shell.json`, JSON.stringify({ build, files }));
  await cp(`${root}apps/cashier/web/service-worker.js`, `${folder}/service-worker.js`);
  await Promise.all(filesOf(folder).map((file) => compress(folder + file)));
}

/** A page opened before this build still asks for the parts of its program that it loads when first needed. */
async function keepFormerScripts(folder) {
  if (!existsSync(`${served}/shell.json`)) return;
  const { files } = JSON.parse(await readFile(`${served}/shell.json`, 'utf8'));
  for (const file of files) {
    if (!file.startsWith('/_expo/') || existsSync(folder + file) || !existsSync(served + file)) continue;
    await mkdir(dirname(folder + file), { recursive: true });
    await cp(served + file, folder + file);
  }
}

const filesOf = (folder) =>
  readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map((entry) => `${entry.parentPath}/${entry.name}`.slice(folder.length).replaceAll('\\', '/'))
    .sort();

async function compress(file) {
  if (!/\.(js|css|html|json|webmanifest|svg|ttf|wasm)$/.test(file)) return;
  const content = await readFile(file);
  // The two highest levels take ten times as long for a twentieth less.
  const quality = { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } };
  await Promise.all([
    promisify(brotliCompress)(content, quality).then((small) => writeFile(`${file}.br`, small)),
    promisify(gzip)(content, { level: 9 }).then((small) => writeFile(`${file}.gz`, small)),
  ]);
}

async function putInPlace(folder) {
  const former = `${folder}-former`;
  if (existsSync(served)) await move(served, former);
  await move(folder, served);
  await rm(former, { recursive: true, force: true, maxRetries: 10 });
}

/** Virus scanners read what is new, and Windows moves no folder meanwhile. */
async function move(from, to) {
  for (let tries = 1; ; tries++) {
    try {
      return await rename(from, to);
    } catch (error) {
      if (!['EPERM', 'EACCES', 'EBUSY'].includes(error.code) || tries === 50) throw error;
      await pause(200);
    }
  }
}
