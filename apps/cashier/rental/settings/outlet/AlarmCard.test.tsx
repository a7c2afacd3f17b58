/*
 * Renders the alarm card on a device that refuses notifications and waits for the warning, since
 * the mocked permission answers through a promise after the first render.
 */
import { screen } from '@testing-library/react';
import { afterEach, test, vi } from 'vitest';
import { deviceAlarms } from '../../../platform/deviceAlarms';
import { renderInTill } from '../../../testing/renderInTill';
import { AlarmCard } from './AlarmCard';

afterEach(() => vi.restoreAllMocks());

test('a device that may not notify says so before a guest overstays', async () => {
  vi.spyOn(deviceAlarms, 'isAllowed').mockResolvedValue(false);
  renderInTill(<AlarmCard sound="alarm" onSound={() => {}} />);
  await screen.findByText(/^Notifikasi Meradin dimatikan/);
});
