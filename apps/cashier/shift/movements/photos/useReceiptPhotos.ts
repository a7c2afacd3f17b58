import { useEffect, useState } from 'react';
import { receiptPhotoFiles } from '../../../api/outbox/files/attachedFiles';
import { getLists } from '../../../api/outbox/queue/lists';
import { fetchReceiptPhotos } from '../../../api/payment/fetchReceiptPhotos';
import { isPhotoOf, type Photographed, useReceiptPhotoState } from './useReceiptPhotoState';

export interface ReceiptPhotos {
  /** 'none': there is nothing to look for. */
  status: 'none' | 'loading' | 'ready' | 'failed';
  uris: readonly string[];
  /** Some are still on this till only. */
  isWaiting: boolean;
}

const NONE: ReceiptPhotos = { status: 'none', uris: [], isWaiting: false };

/** The photos of an expense or pay-out: first those that this till still has to send, then the server's. */
export function useReceiptPhotos(
  kind: 'expense' | 'till_movement',
  record: Photographed,
): ReceiptPhotos & { retry: () => void } {
  const { id, clientEventId } = record;
  const state = useReceiptPhotoState(record);
  const [photos, setPhotos] = useState(NONE);
  const [tries, setTries] = useState(0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another try reads the same again
  useEffect(() => {
    if (state === 'none') return setPhotos(NONE);
    let isShown = true;
    const made: string[] = [];
    async function read() {
      const waiting = getLists().queue.filter(isPhotoOf({ id, clientEventId }));
      const own = await Promise.allSettled(waiting.map(receiptPhotoFiles.displayUri));
      made.push(...own.flatMap((result) => (result.status === 'fulfilled' ? [result.value] : [])));
      const theirs = id ? await fetchReceiptPhotos({ kind, id }).catch(() => null) : [];
      if (!isShown) return;
      const uris = [...made, ...(theirs ?? [])];
      const hasFailed = theirs === null && uris.length === 0;
      setPhotos({ status: hasFailed ? 'failed' : 'ready', uris, isWaiting: made.length > 0 });
    }
    setPhotos({ ...NONE, status: 'loading' });
    void read();
    return () => {
      isShown = false;
      for (const uri of made) if (uri.startsWith('blob:')) URL.revokeObjectURL(uri);
    };
  }, [kind, id, clientEventId, state, tries]);
  return { ...photos, retry: () => setTries((before) => before + 1) };
}
