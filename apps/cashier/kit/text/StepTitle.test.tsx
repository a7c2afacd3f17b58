/*
 * Runs on real timers: the title's text is there at once, but hidden from roles for 200 ms, well
 * within the time `findByRole` waits.
 */
import { render, screen, within } from '@testing-library/react';
import { expect, test } from 'vitest';
import { StepTitle } from './StepTitle';

test('a step’s title comes into a live region that screen readers know already', async () => {
  const name = 'Hitung laci';
  render(<StepTitle>{name}</StepTitle>);
  const region = screen.getByText(name).closest<HTMLElement>('[aria-live="polite"]')!;
  expect(within(region).queryByRole('heading')).toBeNull();
  await within(region).findByRole('heading', { name });
});
