import { lifecycle } from './lifecycle';

const LOOK_EVERY_MS = 30 * 60_000;
/** For a slow line. */
const BRING_MS = 5 * 60_000;
const TRIED_KEY = 'meradin.cashier.triedBuild';

let found = '';

/**
 * Calls back when the server has another program than this page, and a reload will open that one. The result looks for
 * it at once.
 */
export function onNewBuild(tell: () => void): () => void {
  const own = document.querySelector<HTMLMetaElement>('meta[name="meradin-build"]')?.content;
  // A page in development has none.
  if (!own) return () => {};
  let isLooking = false;
  const look = async () => {
    if (found || isLooking) return;
    isLooking = true;
    try {
      const build = await servedBuild();
      // A page that has reloaded for it and is still the old one would do so for ever.
      if (build && build !== own && build !== sessionStorage.getItem(TRIED_KEY)) {
        await bringHere();
        found = build;
        tell();
      }
    } catch {
      // The server is away: the next look finds it.
    } finally {
      isLooking = false;
    }
  };
  setInterval(look, LOOK_EVERY_MS);
  lifecycle.onForeground(look);
  void look();
  return () => void look();
}

export function openNewBuild(): void {
  sessionStorage.setItem(TRIED_KEY, found);
  location.reload();
}

async function servedBuild(): Promise<string | undefined> {
  const answer = await fetch('/shell.json', { cache: 'no-store' });
  return answer.ok ? (await answer.json()).build : undefined;
}

/** What keeps the program on the device opens a build only once it has all of it. */
async function bringHere(): Promise<void> {
  const keeper = navigator.serviceWorker?.controller;
  if (!keeper) return;
  await new Promise<void>((done, fail) => {
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = ({ data: isHere }) => (isHere ? done() : fail());
    setTimeout(fail, BRING_MS);
    keeper.postMessage('bring the newest build', [port2]);
  });
}
