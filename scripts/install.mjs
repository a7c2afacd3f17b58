import { readFileSync } from 'node:fs';
import { withProgress } from './progress.mjs';
import { root, run } from './run.mjs';

/** Installs the packages that package-lock.json names, when others are here or none. */
export async function installMissing() {
  if (isInstalled()) return;
  const { ok, output } = await withProgress('Installing packages (a minute or two)', () =>
    // On Windows, npm is no program that starts without a shell.
    run(['npm ci --include=dev --no-audit --no-fund'], { shell: true }),
  );
  if (ok) return;
  console.error(
    `${output}\nThe packages could not be installed. Is there a connection to the internet? Does another Meradin run from this folder? Then stop it first.`,
  );
  process.exit(1);
}

function isInstalled() {
  const wanted = packagesIn('package-lock.json');
  const present = packagesIn('node_modules/.package-lock.json');
  return Object.entries(wanted).every(
    ([folder, entry]) =>
      !folder.includes('node_modules/') ||
      // Binaries for other systems stay away.
      entry.optional ||
      (present[folder] && present[folder].version === entry.version),
  );
}

/** npm notes at the end of an install what it has put there, in the lock file's own form. */
function packagesIn(file) {
  try {
    return JSON.parse(readFileSync(`${root}${file}`, 'utf8')).packages;
  } catch {
    return {};
  }
}
