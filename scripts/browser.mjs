import { execFileSync } from 'node:child_process';
import { existsSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { chromium } from 'playwright-core';
import { root } from './run.mjs';

/**
 * Starts the browser that the packages carry, so that none has to be installed. `args` are its own, such as those that
 * show it a film instead of a camera.
 */
export async function openBrowser({ args = [] } = {}) {
  // The packaged one is for Linux on x64; elsewhere the machine's own Chrome has to do.
  if (process.platform !== 'linux' || process.arch !== 'x64')
    return chromium.launch({ channel: 'chrome', args });
  const folder = unpacked();
  const launch = () =>
    chromium.launch({
      args,
      executablePath: `${folder}/chromium`,
      env: {
        ...process.env,
        LD_LIBRARY_PATH: `${folder}/al2023/lib`,
        FONTCONFIG_FILE: `${folder}/fonts.conf`,
      },
    });
  // On a machine with much to do it sometimes crashes before it has started.
  return launch().catch(launch).catch(launch);
}

function unpacked() {
  const { version } = JSON.parse(
    readFileSync(`${root}node_modules/@sparticuz/chromium/package.json`, 'utf8'),
  );
  const folder = `${root}.cache/chromium-${version}`;
  if (existsSync(folder)) return folder;
  // Several may unpack at once; the first to finish wins.
  const own = `${folder}-${process.pid}`;
  mkdirSync(own, { recursive: true });
  const unpack = `import('@sparticuz/chromium').then(({ default: packaged }) => packaged.executablePath())`;
  execFileSync(process.execPath, ['-e', unpack], {
    cwd: root,
    // The package unpacks to the temporary folder, and its system libraries only where it takes itself to be hosted.
    env: { ...process.env, TMPDIR: own, AWS_EXECUTION_ENV: 'AWS_Lambda_nodejs20.x' },
  });
  writeFileSync(
    `${own}/fonts.conf`,
    `<fontconfig><dir>/usr/share/fonts</dir><dir>${folder}/fonts</dir><cachedir>${folder}/font-cache</cachedir></fontconfig>`,
  );
  try {
    renameSync(own, folder);
  } catch {
    rmSync(own, { recursive: true });
  }
  return folder;
}
