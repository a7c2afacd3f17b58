/*
 * Makes the options for a notice with an undo button. Nothing happens until the button is pressed;
 * then the stock guard runs, and one approval serves for all the wasted ids.
 */
import { undoWaste } from '../api/stock/stockMovements';
import { useT } from '../i18n/I18nProvider';
import { useAttempt } from '../kit/load/useAttempt';
import type { ToastOptions } from '../kit/toast/createToaster';
import { useToast } from '../kit/toast/useToast';
import { useGuarded } from '../session/approval/useGuarded';

const UNDO_MS = 8_000;

/** The way back in the notice that something was thrown away. */
export function useWasteUndo(): (
  outletId: string,
  wasted: readonly string[],
  /** For whoever has to agree: "Susu: Terbuang 2 l". */
  what: string,
) => ToastOptions {
  const t = useT();
  const toast = useToast();
  const { run } = useGuarded('inventory.adjust');
  const { attempt } = useAttempt({ inToast: true });
  return (outletId, wasted, what) => {
    const undo = () =>
      run(
        (approval) =>
          attempt(async () => {
            // One after the other: if a call fails, the ids after it are not tried and the notice
            // of success stays away, while those before it remain undone.
            for (const id of wasted) await undoWaste(outletId, id, approval?.token);
            toast.show(t('stock.wasteUndone'));
          }),
        { title: t('production.undo'), subtitle: what },
      );
    return { ms: UNDO_MS, action: { label: t('production.undo'), onPress: () => void undo() } };
  };
}
