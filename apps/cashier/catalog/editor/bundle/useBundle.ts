import { useEffect, useMemo, useSyncExternalStore } from 'react';
import { changesSlots, slotsWithWrites } from '../../../api/catalog/bundleSlots';
import { translateApiError } from '../../../api/http/translateApiError';
import { getLists, subscribe } from '../../../api/outbox/queue/lists';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { useToast } from '../../../kit/toast/useToast';
import { bundleChoices } from '../../bundleChoices';
import { useCatalog } from '../../useCatalog';
import { itemWritten } from '../../visibilitySignal';
import { useOpenItem } from '../useDraft';

const readQueue = () => getLists().queue;

/** What comes with the open package: as stored, and as the till would offer it now. */
export function useBundle() {
  const { item } = useOpenItem();
  const { itemsById, items } = useCatalog();
  const locale = useLocale();
  const queue = useSyncExternalStore(subscribe, readQueue);
  const isWaiting = queue.some(changesSlots);
  useEffect(() => {
    // Once the server has everything, the till takes it from there.
    if (isWaiting) return itemWritten;
  }, [isWaiting]);
  return useMemo(() => {
    // Only the server says whose size an option is.
    const itemOf = (sizeId: string) =>
      items.find(({ variants = [] }) => variants.some(({ id }) => id === sizeId))?.id;
    const slots = item ? slotsWithWrites(item.id, item.bundle_slots ?? [], queue) : [];
    const bundle_slots = slots.map((slot) => ({
      ...slot,
      options: slot.options.map((option) => ({
        ...option,
        item_id: option.item_id ?? itemOf(option.item_variant_id),
      })),
    }));
    return {
      slots: bundle_slots,
      choices: bundleChoices({ bundle_slots }, itemsById, locale, undefined, null),
    };
  }, [item, queue, items, itemsById, locale]);
}

/** Sends a change of a package's contents; false when the server refused it. */
export function useBundleWrite() {
  const t = useT();
  const toast = useToast();
  return async (work: () => Promise<{ queued: boolean } | { queued: boolean }[]>): Promise<boolean> => {
    try {
      const written = [await work()].flat();
      if (written.some(({ queued }) => queued)) {
        toast.show(t('bundles.pendingToast'), { tone: 'info', wrap: true });
      }
      return true;
    } catch (error) {
      toast.show(translateApiError(error, t, 'bundles.error.saveFailed'), { tone: 'danger', wrap: true });
      return false;
    } finally {
      itemWritten();
    }
  };
}
