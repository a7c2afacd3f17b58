import { randomUUID } from 'node:crypto';
import multipart from '@fastify/multipart';
import type { FastifyError, FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { Refusal, refuse } from '../refusal.ts';
import { isDiskFull } from '../store/isDiskFull.ts';
import { compressAnswer } from './compressAnswer.ts';
import { refusalPage, wantsPage } from './refusalPage.ts';

const READABLE =
  'X-Request-ID, Date, ETag, Retry-After, X-Server-Time, X-Session-Token, X-Staff-Token, X-Kitchen-Token';
const SENDABLE =
  'Authorization, Content-Type, X-Tenant-ID, X-Manager-Override, X-OTP-Holder-Secret, Idempotency-Key, X-Queued-By, X-Queued-At, X-Heard-At, X-Till, If-None-Match';

const MAX_UPLOAD = 10 * 1024 * 1024;
/** The forms of the server's own pages hold a password or a code. */
const MAX_PLAIN_FORM = 64 * 1024;

declare module 'fastify' {
  interface FastifyContextConfig {
    /** Without it, only small forms come in. */
    takesFiles?: boolean;
  }
}

/** The headers of every answer. The till takes an answer without X-Request-ID for a stranger's, such as a hotel's login page. */
export function addHeaders(reply: FastifyReply): void {
  reply.headers({
    'X-Request-ID': randomUUID(),
    'X-Server-Time': new Date().toISOString(),
    // Bearers travel in a header that no other page knows, so any origin may ask.
    'Access-Control-Allow-Origin': '*',
    'Access-Control-Expose-Headers': READABLE,
    'X-Content-Type-Options': 'nosniff',
    'Content-Security-Policy': "frame-ancestors 'none'",
  });
}

/** What holds for every address of the server, whether a route answers there or not. */
export function applyHttpRules(
  app: FastifyInstance,
  reportFault: (error: unknown, about: string) => void,
): void {
  app.addHook('onRequest', async (request, reply) => {
    addHeaders(reply);
    const { 'content-type': type = '', 'content-length': length } = request.headers;
    const { takesFiles } = request.routeOptions.config;
    const isLargeForm = type.startsWith('multipart/') && !(Number(length) <= MAX_PLAIN_FORM);
    if (isLargeForm && !takesFiles) refuse(413, 'too_large');
  });
  app.addHook('onSend', compressAnswer);
  app.options('/*', (_request, reply) =>
    reply
      .headers({
        'Access-Control-Allow-Headers': SENDABLE,
        'Access-Control-Allow-Methods': 'GET, POST, PUT, PATCH, DELETE',
        'Access-Control-Max-Age': '86400',
      })
      .code(204)
      .send(),
  );

  const parseJson = app.getDefaultJsonParser('error', 'ignore');
  app.removeContentTypeParser('application/json');
  app.addContentTypeParser('application/json', { parseAs: 'string' }, (request, body, done) =>
    // The till names the type also where it sends nothing.
    body === '' ? done(null, undefined) : parseJson(request, body as string, done),
  );

  app.register(multipart, {
    attachFieldsToBody: 'keyValues',
    limits: { fileSize: MAX_UPLOAD, files: 5 },
    async onFile(this: FastifyRequest, part) {
      Object.assign(part, { value: { type: part.mimetype, bytes: await part.toBuffer() } });
    },
  });

  app.setErrorHandler((error: FastifyError | Refusal, request, reply) => {
    const { status, answer } = refusalOf(error, request, reply, reportFault);
    const { accept, 'accept-language': language } = request.headers;
    if (!wantsPage(accept)) return reply.code(status).send(answer);
    const { type, headers, content } = refusalPage(status, language);
    return reply.code(status).headers(headers).type(type).send(content);
  });
}

function refusalOf(
  error: FastifyError | Refusal,
  request: FastifyRequest,
  reply: FastifyReply,
  reportFault: (error: unknown, about: string) => void,
): { status: number; answer: object } {
  if (error instanceof Refusal) {
    const { status, code, details } = error;
    if (typeof details.retry_after_s === 'number') reply.header('Retry-After', details.retry_after_s);
    return { status, answer: { error: code, ...details } };
  }
  const status = error.statusCode ?? 500;
  // Their own texts may quote the body.
  if (status < 500) return { status, answer: { error: status === 413 ? 'too_large' : 'invalid_request' } };
  if (isDiskFull(error)) {
    reportFault('The disk is full.', `${request.method} ${request.routeOptions.url}`);
    return { status: 507, answer: { error: 'storage_full' } };
  }
  reportFault(error, `${request.method} ${request.routeOptions.url} ${reply.getHeader('X-Request-ID')}`);
  return { status: 500, answer: { error: 'internal_error' } };
}
