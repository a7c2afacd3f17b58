import { promisify } from 'node:util';
import { constants, gzip } from 'node:zlib';
import type { FastifyReply, FastifyRequest } from 'fastify';

/** Below, the answer fits into one packet anyway. */
const MIN_BYTES = 1024;
/** What people download, pictures and the stream of news travel as they are. */
const KINDS = /^(application\/json|text\/html)\b/;
const TAKES_GZIP = /\bgzip\b(?!\s*;\s*q=0(\.0*)?\s*(,|$))/;
// In a thread of its own.
const compress = promisify(gzip);

declare module 'fastify' {
  interface FastifyContextConfig {
    /** Its length would tell how much of a guess in the request is right. */
    isSecret?: boolean;
  }
}

/** Lists and pages are five times as long as they have to be, and most shops have a phone's hotspot. */
export async function compressAnswer(
  request: FastifyRequest,
  reply: FastifyReply,
  content: unknown,
): Promise<unknown> {
  const isText = typeof content === 'string' || Buffer.isBuffer(content);
  if (!isText || Buffer.byteLength(content) <= MIN_BYTES || request.routeOptions.config.isSecret)
    return content;
  if (!KINDS.test(String(reply.getHeader('Content-Type')))) return content;
  reply.header('Vary', 'Accept-Encoding');
  if (!TAKES_GZIP.test(String(request.headers['accept-encoding']))) return content;
  const short = await compress(content, { level: constants.Z_BEST_SPEED });
  reply.header('Content-Encoding', 'gzip');
  return short;
}
