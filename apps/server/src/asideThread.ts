import { parentPort, workerData } from 'node:worker_threads';
import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { FileAnswer } from './core/answer/fileAnswer.ts';
import type { AsideAnswer, Question } from './core/aside/aside.ts';
import { readWith } from './core/aside/readingCall.ts';
import { Refusal } from './core/refusal.ts';
import { Store } from './core/store/store.ts';
import { resources } from './resources.ts';

const store = new Store(workerData.file, { isReader: true });
const routes = new Map(
  resources
    .flatMap((resource) => resource.routes)
    .filter(({ options }) => options.aside)
    .map((route) => [`${route.method} ${route.path}`, route]),
);

parentPort!.on('message', (question: Question) => {
  const answer = answerTo(question);
  parentPort!.postMessage(answer, answer.kind === 'read' ? [answer.bytes.buffer as ArrayBuffer] : []);
});

function answerTo(question: Question): AsideAnswer {
  const asked = new Set<CapabilityKey>();
  try {
    const read = () => readWith(routes.get(question.route)!, store, question, asked);
    const result = store.transaction(read, { mostlyReads: true });
    const file = result instanceof FileAnswer ? result : undefined;
    const content = file ? file.content : JSON.stringify(result);
    if (typeof content !== 'string' && !Buffer.isBuffer(content))
      throw new Error(`${question.route}: a stream can't come from aside`);
    return {
      kind: 'read',
      // A copy of its own: a small buffer shares its memory with others, and what is sent is gone here.
      bytes: typeof content === 'string' ? new TextEncoder().encode(content) : Uint8Array.from(content),
      asked: [...asked],
      ...(file && { file: { type: file.type, headers: file.headers } }),
    };
  } catch (error) {
    if (!(error instanceof Refusal)) return { kind: 'failed', error };
    const { status, code, details } = error;
    return { kind: 'refused', status, code, details };
  }
}
