import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { APP_VERSION } from '../shell/update/appVersion';
import { renderInTill } from '../testing/renderInTill';
import { VersionLabel } from './VersionLabel';

const tapVersion = (times: number) => {
  for (let tap = 0; tap < times; tap++) fireEvent.click(screen.getByText(APP_VERSION));
};

test('seven taps and the right password open the diagnostics, with every slip on paper', async () => {
  renderInTill(<VersionLabel password="aB3" />);
  tapVersion(6);
  expect(screen.queryByRole('dialog')).toBeNull();
  tapVersion(1);
  const field = await screen.findByLabelText('Kata sandi dari tim bantuan');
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
  await screen.findByText(/^Tidak terkirim/);
});
