/*
 * Takes the entries of the stock draft that are ready, has them saved under the stock permission
 * and shows a notice of the outcome. Entries that were left behind are settled first, because the
 * answer decides what remains to be saved. The functions below the hook only word the notice and
 * the question to whoever approves.
 */
import { translateApiError } from '../api/http/translateApiError';
import { useTillPairing } from '../api/outlet/useTillOutlet';
import { useT } from '../i18n/I18nProvider';
import type { Translate } from '../i18n/translate';
import { useToast } from '../kit/toast/useToast';
import { useGuarded } from '../session/approval/useGuarded';
import { askLeftBehind } from './LeftBehindSheet';
import { type SavedStock, saveStock } from './saveStock';
import {
  dropEntry,
  entryQuantity,
  leftBehind,
  readyEntries,
  type StockEntry,
  stockDraft,
} from './stockDraft';
import { stockText } from './stockTexts';
import { useWasteUndo } from './useWasteUndo';

/** Saves what was typed and says what became of it. Answers whether everything is saved. */
export function useSaveStock(): () => Promise<boolean> {
  const t = useT();
  const toast = useToast();
  const { run } = useGuarded('inventory.adjust');
  const undoOf = useWasteUndo();
  const outletId = useTillPairing()?.outletId;
  return async () => {
    // Only the guarded action sets this to true, so a save that is called off or never approved
    // answers false.
    let isDone = false;
    if (!outletId) return isDone;
    const old = leftBehind(readyEntries(stockDraft.get()));
    const answer = old.length > 0 ? await askLeftBehind(old) : 'save';
    if (answer === null) return isDone;
    if (answer === 'drop') for (const { variantId } of old) dropEntry(variantId);
    // Read once more, since the drop and the wait for an answer may both have changed the draft.
    // If nothing is ready any more, that counts as saved.
    const ready = readyEntries(stockDraft.get());
    if (ready.length === 0) return true;
    const about = { subtitle: ready.map((entry) => entryText(t, entry)).join(' · ') };
    await run(async (approval) => {
      const result = await saveStock(outletId, approval?.token);
      isDone = result.failure === undefined;
      if (result.failure) toast.show(failureText(t, result), { tone: 'danger' });
      else if (result.saved.length > 0) {
        const { unsynced: n = 0 } = result;
        const text = [savedText(t, result), n > 0 && t('unsynced.savedTpl', { n })]
          .filter(Boolean)
          .join('. ');
        // An undo is offered only when each saved entry brought a waste id. With three saved and
        // two ids the lengths differ, and spreading false adds nothing to the options.
        const wasted = result.saved.flatMap(({ wasteId }) => wasteId ?? []);
        toast.show(text, {
          tone: n > 0 ? 'warn' : 'success',
          wrap: true,
          ...(wasted.length === result.saved.length && undoOf(outletId, wasted, about.subtitle)),
        });
      }
    }, about);
    return isDone;
  };
}

const entryText = (t: Translate, entry: StockEntry): string =>
  `${entry.name}: ${t(`stock.intent.${entry.intent}`)} ${stockText(t, entryQuantity(entry) ?? 0, entry.baseUnit)}`;

/** Sales go on while somebody counts, so the difference that was booked may be another than the one that was shown. */
function savedText(t: Translate, { saved }: SavedStock): string {
  // One recounted entry is enough for its name to replace all other wording, differences included.
  const recounted = saved.filter(({ isRecounted }) => isRecounted).map(({ entry }) => entry.name);
  if (recounted.length > 0) return t('stock.recountedTpl', { names: recounted.join(', ') });
  // A missing delta or one of 0 adds nothing. A delta of −3 becomes a minus sign and the quantity
  // 3, with the name in front only if several entries were saved.
  const differences = saved.flatMap(({ entry, delta }) => {
    if (!delta) return [];
    const quantity = stockText(t, Math.abs(delta), entry.baseUnit);
    const difference = `${delta > 0 ? '+' : '−'}${quantity}`;
    return saved.length > 1 ? `${entry.name} ${difference}` : difference;
  });
  const [only] = saved;
  if (saved.every(({ entry }) => entry.intent === 'waste'))
    return saved.length > 1 || !only
      ? t('stock.wastedManyTpl', { n: saved.length })
      : t('stock.wastedTpl', {
          name: only.entry.name,
          quantity: stockText(t, entryQuantity(only.entry) ?? 0, only.entry.baseUnit),
        });
  const done =
    saved.length > 1 || !only
      ? t('stock.savedManyTpl', { n: saved.length })
      : t('stock.savedTpl', { name: only.entry.name });
  // Up to three differences are spelled out; from the fourth on, the notice keeps to its first
  // part.
  return differences.length > 0 && differences.length <= 3 ? `${done} · ${differences.join(', ')}` : done;
}

const failureText = (t: Translate, { left, failure }: SavedStock): string =>
  t('stock.notSavedTpl', {
    names: left.map(({ name }) => name).join(', '),
    error: translateApiError(failure, t),
  });
