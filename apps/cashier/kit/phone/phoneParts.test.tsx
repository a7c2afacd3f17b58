import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { I18nProvider } from '../../i18n/I18nProvider';
import { renderInTill } from '../../testing/renderInTill';
import { Btn } from './Btn';
import { monoTone } from './monoTone';
import { Stepper } from './Stepper';

test('a button that is loading keeps its name and takes no presses', () => {
  const onPress = vi.fn();
  renderInTill(<Btn label="Bayar" loading onPress={onPress} />);
  const button = screen.getByRole('button', { name: 'Bayar', busy: true });
  fireEvent.click(button);
  expect(onPress).not.toHaveBeenCalled();
  screen.getByRole('progressbar', { name: 'Sedang memuat' });
});

test.each([
  [1, true, 'Hapus Donat', 'trash'],
  [1, false, 'Kurangi satu', 'decrease'],
  [2, true, 'Kurangi satu', 'decrease'],
])('at %i, with removal %s, the first button is "%s"', async (value, removable, name, expected) => {
  const done: string[] = [];
  render(
    <I18nProvider>
      <Stepper
        value={value}
        onDec={() => done.push('decrease')}
        onInc={() => done.push('increase')}
        onTrash={removable ? () => done.push('trash') : undefined}
        trashA11yLabel="Hapus Donat"
        incDimmed
      />
    </I18nProvider>,
  );
  fireEvent.click(await screen.findByRole('button', { name }));
  fireEvent.click(screen.getByRole('button', { name: 'Tambah satu' }));
  expect(done).toEqual([expected, 'increase']);
});

test.each([
  ['', '#3B82F6'],
  ['a', '#0EA5E9'],
])('the seed "%s" has its colours', (seed, first) => {
  expect(monoTone(seed)[0]).toBe(first);
});
