/*
 * Walks through the diagnostics as a helper would, from the taps on the version to a test report,
 * and then draws each sample screen once. The second test also proves that opening the list of
 * samples holds back writes and that closing it lets them go.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { apiSend } from '../api/http/client';
import type { NewOutboxEntry } from '../api/outbox/queue/entry';
import { enqueue } from '../api/outbox/queue/queue';
import { APP_VERSION } from '../shell/update/appVersion';
import { renderInTill } from '../testing/renderInTill';
import { FixtureBoundary } from './screens/FixtureBoundary';
import { SampleList } from './screens/SampleList';
import { sampleScreens } from './screens/sampleScreens';
import { VersionLabel } from './VersionLabel';

const tapVersion = (times: number) => {
  // The clicks follow each other at once, so no pause between them can spoil the count.
  for (let tap = 0; tap < times; tap++) fireEvent.click(screen.getByText(APP_VERSION));
};

test('seven taps and the right password open the diagnostics, with every slip on paper', async () => {
  renderInTill(<VersionLabel password="aB3" />);
  // Six are one too few; the seventh, sent by itself, has to go on from their count.
  tapVersion(6);
  expect(screen.queryByRole('dialog')).toBeNull();
  tapVersion(1);
  const field = await screen.findByLabelText('Kata sandi dari tim bantuan');
  // Differs from the password only in its capital, so this also shows that case matters.
  fireEvent.change(field, { target: { value: 'ab3' } });
  fireEvent.click(screen.getByRole('button', { name: 'Buka' }));
  await screen.findByText('Kata sandinya salah');
  fireEvent.change(field, { target: { value: 'aB3' } });
  fireEvent.click(screen.getByRole('button', { name: 'Buka' }));
  await screen.findByText('Tiket dapur');
  await waitFor(() => expect(screen.getByText('MEJA 7')).toBeTruthy());
  expect(screen.queryByText(/build crash/)).toBeNull();

  fireEvent.click(screen.getByText('Laporan'));
  fireEvent.click(await screen.findByRole('button', { name: 'Kirim error uji' }));
  // Reporting is off in tests, so the button has to say that nothing was sent.
  await screen.findByText(/^Tidak terkirim/);
});

test('each sample can be looked at, and nothing is written while they are listed', async () => {
  const crashes: string[] = [];
  for (const { title, render } of sampleScreens) {
    // Crashes are gathered with their titles instead of ending the loop, so one run names every
    // sample that fails.
    const onCrash = (message: string) => crashes.push(`${title}: ${message}`);
    renderInTill(<FixtureBoundary onCrash={onCrash}>{render(() => {})}</FixtureBoundary>).unmount();
  }
  expect(crashes).toEqual([]);

  const list = renderInTill(<SampleList />);
  // The message of the refusal is the result, which tells a held write from one that failed for
  // another reason.
  const write = () => apiSend('POST', '/v1/orders').catch(({ message }) => message);
  const queue = () => enqueue({ kind: 'feedback' } as NewOutboxEntry).catch(({ message }) => message);
  fireEvent.click(screen.getByRole('button', { name: 'Keluar: yakin?' }));
  // A name given as text must match in full, so this finds the button in the sheet and not the row
  // that opened it.
  fireEvent.click(await screen.findByRole('button', { name: 'Keluar' }));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  // Many a sheet closes before it sends.
  expect([await write(), await queue()]).toEqual(['samples_only', 'samples_only']);
  list.unmount();
  // Whether this write succeeds doesn't matter, only that it is no longer the samples that stop
  // it.
  expect(await write()).not.toBe('samples_only');
});
