/*
 * Checks which overlay the guard shows when storage fails: one that blocks selling until a retry
 * succeeds, or the one that offers to take over from another tab. Both tests enter a phase first,
 * since the guard renders nothing while the phase is null.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { setStringSync } from '../api/storage/fastStorage';
import { raiseDegraded } from '../api/storage/storageHealth';
import { enterPhase } from '../shell/boot/rootState';
import { openView } from '../shell/currentView';
import { renderInTill } from '../testing/renderInTill';
import { SaveGuard } from './SaveGuard';

const title = 'Perangkat ini tidak bisa menyimpan';
const retry = () => fireEvent.click(screen.getByRole('button', { name: 'Coba simpan lagi' }));

test('nobody sells until the browser saves again, but the other views stay open', async () => {
  // Keeps warnings about the failing storage out of the test output.
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  enterPhase('in');
  renderInTill(<SaveGuard />);
  expect(screen.queryByRole('dialog')).toBeNull();

  // From here on any IndexedDB transaction throws, which stands for a browser that refuses to
  // save.
  const disk = vi.spyOn(IDBDatabase.prototype, 'transaction').mockImplementation(() => {
    throw new Error('the disk is full');
  });
  // The guard reacts to a failed write, so something has to be written first.
  setStringSync('cart', '1');
  await screen.findByRole('dialog', { name: title });
  act(() => openView('sinkron'));
  expect(screen.queryByRole('dialog')).toBeNull();
  act(() => openView('kasir'));
  // The disk still fails at this point, so this retry must end in the message that it didn't work.
  retry();
  await screen.findByText(/^Masih belum bisa/);

  // With the real transaction back, the same button has to make the dialog go away.
  disk.mockRestore();
  retry();
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
});

test('a page that another tab has taken over from offers to take over itself', async () => {
  enterPhase('in');
  renderInTill(<SaveGuard />);
  act(() => raiseDegraded('outdated'));
  await screen.findByRole('button', { name: 'Pakai di tab ini' });
});
