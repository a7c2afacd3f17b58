// Keeps the program on the device, so that the till opens without a connection.
//
// Each build has a cache of its own. A start opens the newest build that is here in whole; a page that is
// already open keeps finding the files of the build it began with. So nothing changes under a running sale.

/** A start waits this long for a newer build; one that takes longer opens at the next start. */
const START_WAIT_MS = 1500;
const BUILDS_KEPT = 3;

self.addEventListener('install', (event) => {
  event.waitUntil(fetchBuild().then(() => self.skipWaiting()));
});

self.addEventListener('activate', (event) => {
  event.waitUntil(self.clients.claim());
});

self.addEventListener('fetch', (event) => {
  const { request } = event;
  const url = new URL(request.url);
  if (request.method !== 'GET' || url.origin !== self.location.origin) return;
  // Guests read their receipts under /r/, order under /m/ and /pesan/,
  // change their bookings under /janji/, and see their order on the display beside the till.
  if (/^\/(v1|r|m|pesan|janji|display)\b/.test(url.pathname) || url.pathname === '/shell.json') return;
  if (request.mode !== 'navigate') {
    event.respondWith(keptFile(request));
  } else if (!/\.\w+$/.test(url.pathname)) {
    const newest = fetchBuild().catch(() => undefined);
    event.waitUntil(newest);
    event.respondWith(openTill(newest, request));
  }
});

/** An open page asks for the newest build, and hears when a reload would open it. */
self.addEventListener('message', (event) => {
  const [page] = event.ports;
  event.waitUntil(
    fetchBuild().then(
      () => page.postMessage(true),
      () => page.postMessage(false),
    ),
  );
});

async function keptFile(request) {
  // Compressed answers vary by a header that the worker never sees.
  return (await caches.match(request, { ignoreVary: true })) ?? fetch(request);
}

async function openTill(newest, request) {
  const late = new Promise((resolve) => setTimeout(resolve, START_WAIT_MS));
  const page = (await Promise.race([newest, late])) ?? (await newestKeptPage());
  return page ?? fetch(request);
}

/** Brings the server's present build here if it isn't yet, and answers its page. */
async function fetchBuild() {
  const answer = await fetch('/shell.json', { cache: 'no-store' });
  const { build, files } = await answer.json();
  const cache = await caches.open(`build-${build}`);
  const page = await cache.match('/');
  if (page) return page;
  // All or nothing: a download that breaks off leaves an empty cache.
  await cache.addAll(files.map((file) => new Request(file, { cache: 'no-cache' })));
  const names = await caches.keys();
  await Promise.all(names.slice(0, -BUILDS_KEPT).map((name) => caches.delete(name)));
  return cache.match('/');
}

async function newestKeptPage() {
  // In the order in which they were made.
  const names = await caches.keys();
  for (const name of names.reverse()) {
    const page = await (await caches.open(name)).match('/');
    if (page) return page;
  }
}
