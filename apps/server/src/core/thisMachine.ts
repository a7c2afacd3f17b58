import { randomBytes, timingSafeEqual } from 'node:crypto';
import type { FastifyRequest } from 'fastify';
import Type, { type Static } from 'typebox';

const LOOPBACK = /^(127\.|::1$|::ffff:127\.)/;
const LOCAL_NAME = /^(localhost|127\.0\.0\.1|\[::1\])(:\d+)?$/;

/** What the addresses of pages for whoever runs the server carry. */
export const PageKey = Type.Object({ key: Type.String() });
export type PageKey = Static<typeof PageKey>;

/** Another one after each start: these addresses stay in the history of a browser that others use, too. */
const pageKey = randomBytes(32).toString('base64url');

/** The path by which whoever runs the server opens one of their pages. */
export const ownPage = (path: string): string => `${path}?key=${pageKey}`;

/**
 * True for whoever runs the server and sits at its computer. A request alone can't prove that: behind a proxy everyone
 * looks local, and any web page that is open in its browser can send one, also to a name of its own that points at
 * 127.0.0.1. So it also has to bring the key.
 */
export function isFromThisMachine({ socket, headers, query }: FastifyRequest): boolean {
  const given = Buffer.from(String((query as { key?: unknown }).key));
  const wanted = Buffer.from(pageKey);
  return (
    given.length === wanted.length &&
    timingSafeEqual(given, wanted) &&
    LOOPBACK.test(socket.remoteAddress ?? '') &&
    LOCAL_NAME.test(headers.host ?? '') &&
    LOCAL_NAME.test(headers.origin?.replace(/^https?:\/\//, '') ?? 'localhost') &&
    headers['x-forwarded-for'] === undefined &&
    headers.forwarded === undefined
  );
}

/**
 * Whether another site's page sent it. With a bearer that doesn't matter, since no other page knows one. But where
 * nobody is signed in, such a page could use up everybody's tries. Only the names are compared: the till may be
 * served at another port.
 */
export function isFromStrangePage({ headers }: FastifyRequest): boolean {
  const { origin, host } = headers;
  if (origin === undefined) return false;
  const nameIn = (address: string) => (URL.canParse(address) ? new URL(address).hostname : undefined);
  const from = nameIn(origin);
  return from === undefined || from !== nameIn(`http://${host}`);
}
