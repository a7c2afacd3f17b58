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
