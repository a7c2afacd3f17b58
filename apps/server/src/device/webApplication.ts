import { existsSync } from 'node:fs';
import { join } from 'node:path';
import fastifyStatic from '@fastify/static';
import type { FastifyInstance } from 'fastify';

const NOT_BUILT =
  '<!doctype html><title>Meradin</title><p>The application is not built yet. Run <code>npm start</code>.</p>';

/** Serves the browser build. Everything under /v1/ belongs to the resources. */
export function serveWebApplication(app: FastifyInstance, folder: string): void {
  app.register(fastifyStatic, {
    root: folder,
    preCompressed: true,
    cacheControl: false,
    setHeaders: (reply, file) => reply.setHeader('Cache-Control', cachingOf(file)),
  });
  app.setNotFoundHandler((request, reply) => {
    const path = request.url.split('?')[0]!;
    // The application's own addresses are no files; a missing picture must not turn into a page.
    const isRoute = path.startsWith('/v1/');
    const isPage = request.method === 'GET' && !isRoute && !/\.\w+$/.test(path);
    // Nothing is returned: Fastify would wait for the reply once more for every file that was tried.
    // A program that is newer than its server waits with what that doesn't know yet.
    if (!isPage) reply.code(404).send({ error: isRoute ? 'unknown_route' : 'not_found' });
    else if (existsSync(join(folder, 'index.html'))) reply.sendFile('index.html');
    else reply.type('text/html').send(NOT_BUILT);
  });
}

/** Files with a hash in their names never change; all others are asked for anew. */
const cachingOf = (file: string) =>
  /[.-][0-9a-f]{32}\./.test(file) ? 'public, max-age=31536000, immutable' : 'no-cache';
