import { resolve } from 'node:path';
import { inject } from 'vitest';
import type { OpenedServer, Past } from './servers';

const built = resolve(import.meta.dirname, '../dist');

export interface LocalServer {
  url: string;
  /** The page of the messages that it sends. */
  inbox: string;
  /** The owner's account of the sample business. */
  owner: { email: string; password: string };
  /** The PIN of a person of the sample business, by a part of the name. */
  pinOf(name: string): string;
  stop(): Promise<void>;
}

/** The server with a sample business, the café unless another is named, and a browser build. Everything is gone when it stops. */
export async function openServer(
  webDir = built,
  business = '',
  past: readonly Past[] = [],
  midtransAt = '',
): Promise<LocalServer> {
  const { url, inbox, signIns } = (await ask(
    'open',
    webDir,
    business,
    past.join(' '),
    midtransAt,
  )) as OpenedServer;
  return {
    url,
    inbox,
    owner: signIns,
    pinOf: (name) => signIns.people.find((person) => person.name.includes(name))!.pin,
    stop: async () => void (await ask('stop', url)),
  };
}

async function ask(task: 'open' | 'stop', ...about: string[]): Promise<unknown> {
  const path = [task, ...about].map(encodeURIComponent).join('/');
  const answer = await fetch(`${inject('servers')}/${path}`);
  if (!answer.ok) throw new Error(await answer.text());
  return answer.json();
}
