import type { FastifyInstance, FastifyRequest } from 'fastify';

/** What goes wrong with a request. */
export type Fault =
  /** The server does its work, and the line is cut before the answer is through. */
  | { dropAnswer: true }
  /** The answer takes this many milliseconds longer. */
  | { delay: number }
  /** The server fails before it has done anything. */
  | { status: number }
  /** Something else on the way answers with its login page, as in a hotel. */
  | { portal: 200 | 403 | 409 };

export interface FaultOptions {
  method?: string;
  /** How many requests it hits; all of them, unless said otherwise. */
  times?: number;
}

interface Armed extends FaultOptions {
  path: string | RegExp;
  fault: Fault;
  left: number;
}

const PORTAL_PAGE = '<!doctype html><title>Guest Wi-Fi</title><p>Please accept our terms to go online.</p>';

export type FaultSwitch = ReturnType<typeof addFaultSwitch>;

/** Breaks requests on purpose. Add it before the server listens. */
export function addFaultSwitch(app: FastifyInstance) {
  const armed: Armed[] = [];
  const hit = new WeakMap<FastifyRequest, Fault>();

  app.addHook('onRequest', async (request, reply) => {
    // A browser's question before the real request; a till on the server's own address never asks it.
    if (request.method === 'OPTIONS') return;
    const path = request.url.split('?')[0]!;
    const match = armed.find(
      (one) =>
        one.left > 0 &&
        (one.method ?? request.method) === request.method &&
        (typeof one.path === 'string' ? one.path === path : one.path.test(path)),
    );
    if (!match) return;
    match.left--;
    hit.set(request, match.fault);
    if ('status' in match.fault) return reply.code(match.fault.status).send({ error: 'internal_error' });
    if ('portal' in match.fault) {
      reply.hijack();
      reply.raw.writeHead(match.fault.portal, {
        'Content-Type': 'text/html',
        'Access-Control-Allow-Origin': '*',
      });
      reply.raw.end(PORTAL_PAGE);
    }
  });
  app.addHook('onSend', async (request) => {
    const fault = hit.get(request);
    if (fault && 'delay' in fault) await new Promise((done) => setTimeout(done, fault.delay));
    if (fault && 'dropAnswer' in fault) request.raw.socket.destroy();
  });

  return {
    /** Gives the function that ends it. */
    fail(path: string | RegExp, fault: Fault, options: FaultOptions = {}): () => void {
      const one: Armed = { path, fault, left: Number.POSITIVE_INFINITY, ...options };
      if (options.times !== undefined) one.left = options.times;
      armed.push(one);
      return () => {
        one.left = 0;
      };
    },
    /** Ends them all. */
    failNoMore(): void {
      armed.length = 0;
    },
  };
}
