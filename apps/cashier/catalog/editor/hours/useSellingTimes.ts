/*
 * Reads when the open item is sold, with the writes still in the queue worked in, and sends
 * changes to it. Both parts of the tab read through useSellingTimes and write through
 * useTimesWrite, which turns each outcome into a toast and a yes or no.
 */
import { useMemo, useSyncExternalStore } from 'react';
import { type SellingTimes, timesWithWrites } from '../../../api/catalog/itemAvailability';
import { translateApiError } from '../../../api/http/translateApiError';
import { getLists, subscribe } from '../../../api/outbox/queue/lists';
import { useT } from '../../../i18n/I18nProvider';
import { useToast } from '../../../kit/toast/useToast';
import { itemWritten } from '../../visibilitySignal';
import { useOpenItem } from '../useDraft';

/**
 * Hands out the list itself and not a copy: useSyncExternalStore compares snapshots by identity,
 * and a new array each time would make it render without end.
 */
const readQueue = () => getLists().queue;
const ALWAYS: SellingTimes = { schedule: null, periods: [] };

/** When the open item is sold. */
export function useSellingTimes(): SellingTimes {
  const { item } = useOpenItem();
  const queue = useSyncExternalStore(subscribe, readQueue);
  return useMemo(() => (item ? timesWithWrites(item, queue) : ALWAYS), [item, queue]);
}

/** Sends a change of them and says what became of it; false when the server refused it. */
export function useTimesWrite() {
  const t = useT();
  const toast = useToast();
  return async (work: () => Promise<{ queued: boolean }>, doneKey: string): Promise<boolean> => {
    try {
      const { queued } = await work();
      toast.show(t(queued ? 'avail.schedule.queued.toast' : doneKey), {
        tone: queued ? 'warn' : 'success',
        wrap: true,
      });
      // A queued change counts as done, so callers drop their draft or close their form.
      return true;
    } catch (error) {
      toast.show(translateApiError(error, t, 'avail.failed'), { tone: 'danger', wrap: true });
      return false;
    } finally {
      // Runs after a failure as well as after a success.
      itemWritten();
    }
  };
}
