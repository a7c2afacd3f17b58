import type { FastifyRequest } from 'fastify';

const LOOPBACK = /^(127\.|::1$|::ffff:127\.)/;
const LOCAL_NAME = /^(localhost|127\.0\.0\.1|\[::1\])(:\d+)?$/;

/**
 * True for whoever sits at the computer that runs the server. It isn't enough that the request comes from there:
 * any web page that is open in its browser can send one, also to a name of its own that points at 127.0.0.1, and
 * behind a proxy everyone looks local.
 */
export function isFromThisMachine({ socket, headers }: FastifyRequest): boolean {
  return (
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
