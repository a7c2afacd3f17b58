/*
 * Checks the small controls through their roles and accessible names, as a screen reader would
 * meet them. The controls hold no value of their own here, so the tests look at what the callbacks
 * receive and at what stays drawn afterwards.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { renderInTill } from '../../testing/renderInTill';
import { Segmented } from '../settings/Segmented';
import { ToggleRow } from '../settings/ToggleRow';
import { FilterChip } from './FilterChip';
import { IOSSwitch } from './IOSSwitch';
import { PrimaryCta } from './PrimaryCta';
import { SegmentedTabs } from './SegmentedTabs';
import { ShowMoreRow } from './ShowMoreRow';
import { StepBar } from './StepBar';

// `inactive` only looks unavailable and still answers, whereas `disabled` and `busy` both block
// the press.
test.each([
  [{}, 1],
  [{ inactive: true }, 1],
  [{ disabled: true }, 0],
  [{ busy: true }, 0],
])('a main button that is %j answers %i times', (state, times) => {
  const onPress = vi.fn();
  renderInTill(<PrimaryCta label="Bayar" onPress={onPress} {...state} />);
  fireEvent.click(screen.getByRole('button', { name: 'Bayar' }));
  expect(onPress).toHaveBeenCalledTimes(times);
});

test('tabs tell which one is open and how much each holds, 0 included', () => {
  const onChange = vi.fn();
  const segments = [
    { id: 'new', label: 'Baru', count: 0 },
    { id: 'sent', label: 'Terkirim' },
  ] as const;
  render(<SegmentedTabs segments={segments} value="new" onChange={onChange} />);
  const open = screen.getByRole('tab', { name: 'Baru', selected: true });
  // The count is part of the tab's text, while its accessible name, matched above, is the label
  // alone.
  expect(open.textContent).toBe('Baru0');
  expect(screen.getByRole('tab', { name: 'Terkirim', selected: false }).textContent).toBe('Terkirim');
  // Pressing the open tab reports it again; ignoring that is up to the caller.
  fireEvent.click(open);
  expect(onChange).toHaveBeenCalledWith('new');
});

// For a filter, unlike a tab, the count belongs to the accessible name.
test.each([
  [3, 'Menunggu 3'],
  [undefined, 'Menunggu'],
])('a filter with the count %s is called "%s"', (count, name) => {
  render(<FilterChip label="Menunggu" count={count} active />);
  screen.getByRole('button', { name, pressed: true });
});

test('switches ask for the opposite and leave the value to their owner', () => {
  const onChange = vi.fn();
  render(
    <>
      <IOSSwitch value onValueChange={onChange} accessibilityLabel="Suara" />
      <ToggleRow label="Cetak otomatis" value={false} onChange={onChange} />
      <ToggleRow label="Terkunci" value onChange={onChange} disabled />
    </>,
  );
  // Three switches are pressed: the one that is on asks for false, the one that is off asks for
  // true, and the disabled one stays silent, which leaves two calls.
  for (const control of screen.getAllByRole('switch')) fireEvent.click(control);
  expect(onChange.mock.calls).toEqual([[false], [true]]);
  // Still on after the press, since the test never passed a new value.
  screen.getByRole('switch', { name: 'Suara', checked: true });
});

// The id has to come back as the number 58, not as the text '58'. The current value 80 is not
// among the options, so nothing is pressed at first.
test('a choice among numbers gives back a number', () => {
  const onChange = vi.fn();
  render(<Segmented options={[{ id: 58, label: '58 mm' }]} value={80} onChange={onChange} />);
  fireEvent.click(screen.getByRole('button', { name: '58 mm', pressed: false }));
  expect(onChange).toHaveBeenCalledWith(58);
});

test('a step bar tells the step; the end of a list tells what is hidden', () => {
  const showMore = vi.fn();
  renderInTill(
    <>
      <StepBar step={2} labels={['Toko', 'Menu']} />
      <ShowMoreRow count={0} onPress={showMore} />
      <ShowMoreRow count={25} onPress={showMore} />
    </>,
  );
  // Both labels are given and step 2 is the last, hence "2 dari 2" with the second label.
  screen.getByRole('img', { name: 'Langkah 2 dari 2 · Menu' });
  // `getByRole` fails on more than one match, and the row with a count of 0 draws nothing.
  fireEvent.click(screen.getByRole('button', { name: 'Tampilkan 25 lagi' }));
  expect(showMore).toHaveBeenCalledOnce();
});
