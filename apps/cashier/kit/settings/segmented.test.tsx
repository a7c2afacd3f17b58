/*
 * Checks that Segmented reports only a change: with "paket" chosen, a tap on each option leaves
 * one call, for "goods". The mock never changes the value, so "paket" stays chosen.
 */
import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { renderInTill } from '../../testing/renderInTill';
import { Segmented } from './Segmented';

test('a tap on what is chosen already begins nothing anew', () => {
  const onChange = vi.fn();
  const options = [
    { id: 'paket', label: 'Paket' },
    { id: 'goods', label: 'Barang' },
  ];
  renderInTill(<Segmented options={options} value="paket" onChange={onChange} />);
  for (const name of ['Paket', 'Barang']) fireEvent.click(screen.getByText(name));
  expect(onChange.mock.calls).toEqual([['goods']]);
});
