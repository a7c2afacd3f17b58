import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import Fastify, { type FastifyInstance, type FastifyReply } from 'fastify';
import { answerRoute } from './core/answerRoute.ts';
import { Hasher } from './core/hashing.ts';
import { addHeaders, applyHttpRules } from './core/httpRules.ts';
import { keysOf, newKeys } from './core/keys.ts';
import type { Resource } from './core/resource.ts';
import type { Services } from './core/services.ts';
import { Store } from './core/store.ts';
import { resources as allResources } from './resources.ts';

export interface ServerOptions {
  /** Where the data file and the keys live. Without it nothing outlasts the process. */
  dataDir?: string;
  resources?: Resource[];
  /** For tests: cheap hashes, and answers compared with their schemas. */
  testing?: boolean;
}

export interface Server {
  app: FastifyInstance;
  services: Services;
  close(): Promise<void>;
}

export function createServer({ dataDir, resources = allResources, testing = false }: ServerOptions): Server {
  if (dataDir) mkdirSync(dataDir, { recursive: true, mode: 0o700 });
  const keys = dataDir ? keysOf(dataDir) : newKeys();
  const store = new Store(dataDir ? join(dataDir, 'meradin.db') : ':memory:');
  const services: Services = {
    store,
    keys,
    hasher: new Hasher(keys.pin, testing ? 16 : undefined),
    checkAnswers: testing,
    reportFault: (error, about) => console.error(new Date().toISOString(), about, error),
  };

  const app = Fastify({
    bodyLimit: 16 * 1024 * 1024,
    exposeHeadRoutes: false,
    forceCloseConnections: true,
    frameworkErrors: (_error, _request, reply) => {
      addHeaders(reply as FastifyReply);
      (reply as FastifyReply).code(400).send({ error: 'invalid_request' });
    },
  });
  applyHttpRules(app, services.reportFault);
  for (const { routes } of resources) {
    for (const route of routes) {
      app.route({ method: route.method, url: route.path, handler: answerRoute(route, services) });
    }
  }
  app.setNotFoundHandler((_request, reply) => reply.code(404).send({ error: 'not_found' }));

  return {
    app,
    services,
    close: async () => {
      await app.close();
      store.close();
    },
  };
}
