/*
 * Lets staff choose between selling by the piece and by a unit of weight, and set the weighing
 * step for the latter. The chosen chip is derived from the draft's kind and label, not stored by
 * itself. A change of unit goes through `sellIn`, which decides the kind and whether the old
 * amounts return, and is written to the store in a single `changeDraft` with all that depends on
 * the unit.
 */
import { weighingIn } from '@meradin/domain/money/weighing';
import { gramsPerUnit } from '@meradin/domain/stock/dualUnit';
import { roundQuantity } from '@meradin/domain/stock/stockSnapshot';
import { FormPart } from '../../../kit/form/FormPart';
import { PadAmountTile } from '../../../kit/pad/PadAmountTile';
import { padQuantity, padTextOf } from '../../../kit/pad/padValue';
import { useCan } from '../../../session/permissions/useCan';
import { changeDraft, editorVertical } from '../editorStore';
import { ChipChoice } from '../info/ChipChoice';
import { sizesOf } from '../itemDraft';
import { useOpenItem } from '../useDraft';
import { useEditorText } from '../useEditorText';
import { kindSwitchAvailable, sellIn } from './sellUnit';

const PIECE = 'piece';
const MOST = 99_999;
const UNITS = ['kg', 'ons', 'gram'];

/** By the piece, or weighed at the till. */
export function SellUnitPart() {
  const t = useEditorText();
  const mayReprice = useCan('menu.item.price_edit');
  const { item, base, draft } = useOpenItem();
  if (!kindSwitchAvailable(draft.kind, editorVertical())) return null;
  // A wash that is priced by the kilogram is weighed as it is, with its least weight.
  if (draft.kind === 'service' && draft.isPerKg) return null;
  // Looks at the saved item only, so a new item or a copy counts as having no sizes here.
  const hasSizes = sizesOf(item).length > 0;
  const unit = draft.kind === 'weight' ? draft.weightUnitLabel || 'gram' : PIECE;
  // Nobody washes by the gram.
  const usual = draft.revenueClass === 'service' ? ['kg'] : UNITS;
  // A current unit outside the usual list keeps its chip: a service that is weighed in grams gets
  // "kg" and "gram".
  const units = usual.includes(unit) || unit === PIECE ? usual : [...usual, unit];
  const choose = (id: string) => {
    // An empty id must stop here, since `sellIn` reads an empty unit as "by the piece".
    if (!id) return;
    const { revenueClass, dualUnit } = draft;
    // How many new units make one old unit: from kg to gram it is 1000 / 1 = 1000, so a piece of
    // 1.5 kg becomes 1500 gram. A side without a weight in grams counts as 0, which leads to 0,
    // Infinity or NaN; the checks below then leave `dualUnit` as it was.
    const smaller = (gramsPerUnit(unit) ?? 0) / (gramsPerUnit(id) ?? 0);
    const one = Number(dualUnit?.nominal_qty_per_piece ?? 0) * smaller;
    // `sellIn` compares with `base`, the amounts from before the edit, so returning to the first
    // unit restores them and another unit sets them to 0. Typed size prices are emptied because
    // they were meant for the previous unit. With sizes, the item's own amounts are put back over
    // those zeros, as nobody is asked for them.
    changeDraft({
      ...sellIn(id === PIECE ? '' : id, { ...base, revenueClass }, editorVertical()),
      sizePrices: {},
      // Only its sizes have prices.
      ...(hasSizes && { priceMinor: base.priceMinor, costMinor: base.costMinor }),
      ...(dualUnit &&
        Number.isFinite(one) &&
        one > 0 && { dualUnit: { ...dualUnit, nominal_qty_per_piece: String(roundQuantity(one)) } }),
    });
  };
  // Without the right to change prices the unit of an existing item can't be changed, but its
  // weighing step still can.
  return (
    <>
      {/* Another unit is another price. */}
      {(!item || mayReprice) && (
        <FormPart label={t('weighKind.title')} hint={unit === PIECE ? undefined : t('weighKind.hint')}>
          <ChipChoice
            options={[PIECE, ...units].map((id) => ({ id, label: id === PIECE ? t('weighKind.piece') : id }))}
            value={unit}
            onChange={choose}
          />
        </FormPart>
      )}
      {unit !== PIECE && (
        <FormPart label={t('weighStep.title')} hint={t('weighStep.hint')}>
          <PadAmountTile
            mode="decimal"
            decimals={3}
            max={MOST}
            unit={unit}
            title={t('weighStep.title')}
            value={padTextOf(Number(draft.weightStepQty) || Number.NaN)}
            onChange={(text) => changeDraft({ weightStepQty: padQuantity(text) ?? '' })}
            placeholder={`${padTextOf(weighingIn(unit).start)} ${unit}`}
            clearLabel={t('weighStep.usual')}
          />
        </FormPart>
      )}
    </>
  );
}
