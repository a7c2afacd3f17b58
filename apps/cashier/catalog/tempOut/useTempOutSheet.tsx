/*
 * Connects presses on a tile with submitTempOut and the toasts that report on it. A long press
 * restores, opens the sheet, is refused or does nothing, as tempOutLongPress decides; a tap on a
 * sold-out tile says when it is back and may offer to restore it. There are two ways to write:
 * `change` submits and reports by itself, while TempOutSheet submits on its own and its result
 * only passes through `tell`. The hook draws nothing, so its user has to render the returned
 * `sheet`.
 */
import { type ReactNode, useCallback, useState } from 'react';
import { translateApiError } from '../../api/http/translateApiError';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { UNDO_MS } from '../../kit/toast/undoMs';
import { useToast } from '../../kit/toast/useToast';
import { useCan } from '../../session/permissions/useCan';
import type { CatalogProduct } from '../catalogProduct';
import { submitTempOut } from '../submitTempOut';
import { backOnSale } from './backOnSale';
import { TempOutSheet } from './TempOutSheet';
import { TEMP_OUT_CAPABILITY, tempOutLongPress } from './tempOutLongPress';

type Marked = Pick<CatalogProduct, 'id' | 'name' | 'tempOutReason'>;

/** Marks something as sold out or back on sale, and says so. */
export function useTempOut() {
  const t = useT();
  const toast = useToast();
  const tell = useCallback(
    (mode: 'mark' | 'restore', product: Marked, queued: boolean, undo?: () => void) => {
      // A write that still waits gets its own message and returns early, so no undo is offered
      // even when one was passed in.
      if (queued) return toast.show(t('tempOut.pendingToast'), { tone: 'info', wrap: true });
      const message = t(mode === 'mark' ? 'tempOut.markedToastTpl' : 'tempOut.restoredToastTpl', {
        name: product.name,
      });
      // The longer time and the button come together, and only for callers that pass an undo.
      toast.show(message, {
        tone: 'success',
        ...(undo && { ms: UNDO_MS, action: { label: t('tempOut.undo'), onPress: undo } }),
      });
    },
    [t, toast],
  );
  const change = useCallback(
    async (mode: 'mark' | 'restore', product: Marked, undo?: () => void) => {
      try {
        // The reason matters for an undo, which marks again with the one the product had.
        // submitTempOut leaves it out when restoring. The end time is not carried over but worked
        // out anew.
        const { queued } = await submitTempOut(mode, product.id, product.tempOutReason);
        tell(mode, product, queued, undo);
      } catch (error) {
        // Failures end here as a toast, which is why the callers can drop the promise with `void`.
        toast.show(translateApiError(error, t, 'tempOut.failed'), { tone: 'danger' });
      }
    },
    [t, toast, tell],
  );
  return { tell, change };
}

/** Sold out, and back on sale, from where it is sold. */
export function useTempOutSheet(): {
  onLongPress: (product: CatalogProduct) => void;
  /** For a tap on a tile that is sold out. */
  onTapUnavailable: (product: CatalogProduct) => void;
  sheet: ReactNode;
} {
  const t = useT();
  const toast = useToast();
  const locale = useLocale();
  const canEdit = useCan(TEMP_OUT_CAPABILITY);
  const [open, setOpen] = useState<CatalogProduct | null>(null);

  const { tell, change } = useTempOut();
  // The undo holds the product as it was before the restore, with its old reason. It passes no
  // undo of its own, so the toast after it has no button.
  const restore = useCallback(
    (product: CatalogProduct) => void change('restore', product, () => void change('mark', product)),
    [change],
  );

  const onLongPress = useCallback(
    (product: CatalogProduct) => {
      // 'ignore' matches none of the branches below, so nothing happens and nothing is said.
      const next = tempOutLongPress(product, canEdit);
      if (next === 'denied') toast.show(t('tempOut.deniedToast'), { tone: 'warn', wrap: true });
      if (next === 'restore') restore(product);
      if (next === 'sheet') setOpen(product);
    },
    [canEdit, restore, t, toast],
  );
  const onTapUnavailable = useCallback(
    (product: CatalogProduct) => {
      const when = backOnSale(t, product.tempOutUntil ?? '', locale);
      // Everybody learns when it is back; the button to sell it again is added only for those who
      // may edit.
      toast.show(t('tempOut.outUntilTpl', { name: product.name, when }), {
        tone: 'warn',
        wrap: true,
        ...(canEdit && {
          ms: UNDO_MS,
          action: { label: t('tempOut.sellAgain'), onPress: () => restore(product) },
        }),
      });
    },
    [canEdit, restore, locale, t, toast],
  );

  const sheet = open && (
    <TempOutSheet
      product={open}
      onClose={() => setOpen(null)}
      onDone={(queued) => {
        // Closing doesn't change `open` within this callback, so the line after it still names the
        // right product.
        setOpen(null);
        tell('mark', open, queued);
      }}
    />
  );
  return { onLongPress, onTapUnavailable, sheet };
}
