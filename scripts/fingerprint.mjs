import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, statSync } from 'node:fs';
import { root } from './run.mjs';

const ignored = /^(node_modules|dist|e2e|bench|android|\.expo|bookScript\.js|.*\.(test|fixture)\.tsx?)$/;

/** A number for everything that a bundle is made of; by content, since a fresh clone has new dates. */
export function bundleFingerprint() {
  const hash = createHash('sha256');
  const add = (path) => {
    if (statSync(root + path).isDirectory()) {
      for (const name of readdirSync(root + path).sort()) if (!ignored.test(name)) add(`${path}/${name}`);
    } else {
      hash.update(`${path}\0`).update(readFileSync(root + path));
    }
  };
  for (const path of ['apps/cashier', 'packages', 'package-lock.json', 'scripts/build-web.mjs']) add(path);
  // Expo writes these settings into the bundle.
  const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
  return hash.update(JSON.stringify(settings.sort())).digest('hex');
}
