import { expect, test } from 'vitest';
import { startOutbox } from '../outbox.fixture';

const start = async (power?: Awaited<ReturnType<typeof startOutbox>>['power']) => ({
  ...(await startOutbox(power)),
  ...(await import('./attachedFiles')),
  ...(await import('../../../platform/storage/files')),
});
const picture = { uri: 'data:image/png;base64,iVBORw0KGgo=', mimeType: 'image/png' };

test('a picture lives exactly as long as an entry names it', async () => {
  const { cancelEntry, editLists, enqueue, files, loadLists, parked, receiptPhotoFiles } = await start();
  const kept = await receiptPhotoFiles.keep(picture);
  const photo = {
    kind: 'receiptPhoto' as const,
    clientEventId: 'photo',
    enqueuedAt: '2026-07-01T03:00:00.000Z',
    ...kept,
    target: { kind: 'expense' as const, id: 'expense-1' },
  };
  await enqueue(photo);
  await enqueue(photo);
  editLists(() => ({ queue: [], quarantine: [parked(loadLists().queue[0]!, 'refused')] }));
  expect(await receiptPhotoFiles.part(kept)).toMatchObject({ mimeType: 'image/png', file: expect.any(Blob) });

  await cancelEntry('photo');
  await expect.poll(() => files.exists(kept.fileUri)).toBe(false);
  await expect(receiptPhotoFiles.part(kept)).rejects.toThrow('is gone');
});

test('a start sweeps away what a crash left without an entry, but nothing that was just taken', async () => {
  const first = await start();
  const left = await first.attendanceFiles.keep(picture);
  const receipt = await first.receiptPhotoFiles.keep(picture);

  const { attendanceFiles, files } = await start(first.power);
  const fresh = await attendanceFiles.keep(picture);
  await attendanceFiles.sweep([]);
  const staying = await Promise.all([left, receipt, fresh].map(({ fileUri }) => files.exists(fileUri)));
  expect(staying).toEqual([false, true, true]);
});
