import { readFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';

const html = readFileSync(`${import.meta.dirname}/../public/index.html`, 'utf8');
const script = /<script>(.*?)<\/script>/s.exec(html)?.[1] ?? '';

test('only a browser that can’t read the program is called too old, and only while nothing is drawn', () => {
  document.head.innerHTML = '<meta name="meradin-build" content="">';
  document.body.innerHTML = '<div id="root"></div>';
  const root = document.getElementById('root')!;
  new Function(script)();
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
