import type { CapabilityKey } from '@meradin/domain/access/matrix';
import { FileAnswer } from './core/answer/fileAnswer.ts';
import { type AsideAnswer, type Question, READY } from './core/aside/aside.ts';
import { readWith } from './core/aside/readingCall.ts';
import { Refusal } from './core/refusal.ts';
import { Store } from './core/store/store.ts';
import { resources } from './resources.ts';

const DAY_MS = 24 * 60 * 60_000;

const open = () => ({ store: new Store(process.argv[2]!, { isReader: true }), at: Date.now() });
let opened = open();

/** Opened anew each day, since SQLite reads only then how big the tables are by now. */
function currentStore(): Store {
  if (Date.now() - opened.at > DAY_MS) {
    opened.store.close();
    opened = open();
  }
  return opened.store;
}

const routes = new Map(
  resources
    .flatMap((resource) => resource.routes)
    .filter(({ options }) => options.aside)
    .map((route) => [`${route.method} ${route.path}`, route]),
);

process.on('message', (question: Question) => void process.send!(answerTo(question)));
// The server has gone, however that came about.
process.on('disconnect', () => process.exit());
process.send!(READY);

function answerTo(question: Question): AsideAnswer {
  const asked = new Set<CapabilityKey>();
  try {
    const store = currentStore();
    const read = () => readWith(routes.get(question.route)!, store, question, asked);
    const result = store.transaction(read, { mostlyReads: true });
    const file = result instanceof FileAnswer ? result : undefined;
    const content = file ? file.content : JSON.stringify(result);
    if (typeof content !== 'string' && !Buffer.isBuffer(content))
      throw new Error(`${question.route}: a stream can't come from aside`);
    return {
      kind: 'read',
      bytes: Buffer.from(content),
      asked: [...asked],
      ...(file && { file: { type: file.type, headers: file.headers } }),
    };
  } catch (error) {
    if (!(error instanceof Refusal)) return { kind: 'failed', error };
    const { status, code, details } = error;
    return { kind: 'refused', status, code, details };
  }
}
