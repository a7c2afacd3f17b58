import { readFileSync } from 'node:fs';
import { expect, onTestFinished, test, vi } from 'vitest';

const html = readFileSync(`${import.meta.dirname}/../public/index.html`, 'utf8');
const script = /<script>(.*?)<\/script>/s.exec(html)?.[1] ?? '';

test('only a browser that can’t read the program is called too old, and only while nothing is drawn', () => {
  document.head.innerHTML = '<meta name="meradin-build" content="">';
  document.body.innerHTML = '<div id="root"></div>';
  const root = document.getElementById('root')!;
  const listen = vi.spyOn(globalThis, 'addEventListener');
  new Function(script)();
  const listeners = listen.mock.calls;
  // Later files of this process fail on purpose, too, and have no such page.
  onTestFinished(() => {
    for (const [kind, hear] of listeners) removeEventListener(kind, hear);
  });
  const fail = () => dispatchEvent(new ErrorEvent('error', { error: new SyntaxError('Unexpected token') }));

  fail();
  expect(root.textContent).toBe('');

  vi.stubGlobal(
    'Function',
    vi.fn(function refuse() {
      throw new SyntaxError('Unexpected token');
    }),
  );
  fail();
  expect(root.textContent).toMatch(/^Browser ini terlalu lama untuk Meradin\./);

  root.innerHTML = '<main>Kasir</main>';
  fail();
  expect(root.textContent).toBe('Kasir');
});
