import { once } from 'node:events';
import { createServer as createHttpServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { TestProject } from 'vitest/node';
import { ownPage } from '../../server/src/core/thisMachine.ts';
import { createServer } from '../../server/src/createServer.ts';
import { addDeliveries } from '../../server/src/sample/deliveries.ts';
import { addHours } from '../../server/src/sample/hours.ts';
import { openSampleBusiness, type SampleSignIns } from '../../server/src/sample/openSampleBusiness.ts';
import { sampleBusinesses } from '../../server/src/sample/sampleBusinesses.ts';
import { MIDTRANS_KEY } from '../../server/src/testing/midtrans.ts';

declare module 'vitest' {
  interface ProvidedContext {
    /** Where the journeys open their servers. */
    servers: string;
  }
}

export interface OpenedServer {
  url: string;
  /** The page of the messages that it sends. */
  inbox: string;
  signIns: SampleSignIns;
}

/** What may have happened by the first morning. */
const PAST = { hours: addHours, deliveries: addDeliveries };
export type Past = keyof typeof PAST;

/** Loads the server once for all journeys, each of which gets one of its own from here. */
export default async function openServers({ provide }: TestProject): Promise<() => Promise<void>> {
  const closing = new Map<string, () => Promise<void>>();

  async function open(
    webDir: string,
    business: string,
    past: string,
    midtransAt: string,
  ): Promise<OpenedServer> {
    const sample = sampleBusinesses.find(({ name }) => name === business) ?? sampleBusinesses[0]!;
    const happened = past.split(' ').flatMap((each) => PAST[each as Past] ?? []);
    const midtrans = midtransAt && { midtransAt, connections: { midtransKey: MIDTRANS_KEY } };
    const { app, services, close } = createServer({ webDir, testing: true, ...midtrans });
    await app.listen({ host: '127.0.0.1', port: 0 });
    const signIns = await new Promise<SampleSignIns>((keep, failed) => {
      openSampleBusiness(services, keep, { ...sample, has: [...sample.has, ...happened] }).catch(failed);
    });
    // Samples only try things out.
    if (midtransAt) services.store.statement('UPDATE tenants SET is_sample = 0').run();
    const { url } = services.settings;
    closing.set(url, close);
    return { url, signIns, inbox: url + ownPage('/v1/inbox') };
  }

  async function stop(url: string): Promise<void> {
    const close = closing.get(url);
    closing.delete(url);
    await close?.();
  }

  const tasks: Record<string, (...about: [string, string, string, string]) => Promise<unknown>> = {
    open,
    stop,
  };
  const hub = createHttpServer(async (request, response) => {
    const [, task = '', about = '', business = '', past = '', midtransAt = ''] = request
      .url!.split('/')
      .map(decodeURIComponent);
    try {
      response.end(JSON.stringify((await tasks[task]!(about, business, past, midtransAt)) ?? null));
    } catch (error) {
      response.writeHead(500).end((error as Error).stack);
    }
  });
  await once(hub.listen(0, '127.0.0.1'), 'listening');
  provide('servers', `http://127.0.0.1:${(hub.address() as AddressInfo).port}`);
  return async () => {
    hub.close();
    await Promise.all([...closing.keys()].map(stop));
  };
}
