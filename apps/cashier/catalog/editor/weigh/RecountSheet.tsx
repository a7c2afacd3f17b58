/*
 * Asks for a new stock count for each place and size in `needs`, in the unit that the draft has
 * now. The typed texts live in this sheet under `needKey`, and `stockRecountBody` turns them into
 * the request body on each render. That body also decides whether the button works, and pressing
 * it hands the body to the caller, who does the saving.
 */
import type { ItemChange } from '@meradin/wire/catalog/itemWrites';
import { useState } from 'react';
import { peekCachedOutlets } from '../../../api/outlet/outlets';
import { FormPart } from '../../../kit/form/FormPart';
import { ButtonSheet } from '../../../kit/modal/ButtonSheet';
import { PadAmountTile } from '../../../kit/pad/PadAmountTile';
import { weighedUnitOf } from '../../../order/weighedUnitOf';
import { useSizeLabel } from '../../useSizeLabel';
import { sizesOf } from '../itemDraft';
import { useOpenItem } from '../useDraft';
import { useEditorText } from '../useEditorText';
import { needKey, type StockCountNeed, stockRecountBody } from './recount';

const MOST = 9_999_999;

/** Twelve pieces are not twelve kilograms: what is there is counted in the new unit. */
export function RecountSheet(props: {
  needs: readonly StockCountNeed[];
  onClose: () => void;
  onCounted: (recount: NonNullable<ItemChange['stock_recount']>) => void;
}) {
  const t = useEditorText();
  const sizeLabel = useSizeLabel();
  const { draft, item } = useOpenItem();
  // Holds the raw text of the pad, with its decimal comma; the conversion to the server's notation
  // happens in `stockRecountBody`.
  const [typed, setTyped] = useState<Readonly<Record<string, string>>>({});
  // Null until each need has a valid number: with two needs, "2,5" for one and nothing for the
  // other still keeps the button disabled. A typed 0 is a valid count.
  const recount = stockRecountBody(props.needs, typed);
  // Goods that aren't weighed have no unit of weight, so the word for a piece stands in.
  const unitOf = (kind: string, label?: string) =>
    weighedUnitOf({ kind, weight_unit_label: label }) ?? t('stockRecount.piece');
  const unit = unitOf(draft.kind, draft.weightUnitLabel);
  const before = unitOf(item?.kind ?? '', item?.weight_unit_label);
  // Reads only what is cached already. An outlet that isn't found there is labelled with the
  // general word for stock, and can still be counted.
  const outlets = peekCachedOutlets() ?? [];
  const sizes = sizesOf(item);
  return (
    <ButtonSheet
      onClose={props.onClose}
      title={t('stockRecount.titleTpl', { unit })}
      subtitle={t('stockRecount.hintTpl', { from: before, unit })}
      subtitleLines={3}
      label={t('stockRecount.save')}
      disabled={!recount}
      onPress={() => recount && props.onCounted(recount)}
    >
      {props.needs.map((need) => {
        const key = needKey(need);
        const outlet = outlets.find(({ id }) => id === need.outlet_id)?.name ?? t('stockRecount.stock');
        // This is -1 when no size matches; `sizes[-1]` is then undefined and the label is the
        // outlet alone.
        const size = sizes.findIndex(({ id }) => id === need.item_variant_id);
        const name = [outlet, sizes[size] && sizeLabel(sizes[size], size)].filter(Boolean).join(' · ');
        return (
          <FormPart key={key} label={name}>
            <PadAmountTile
              mode="decimal"
              max={MOST}
              zeroOk
              unit={unit}
              title={name}
              value={typed[key] ?? ''}
              onChange={(text) => setTyped((now) => ({ ...now, [key]: text }))}
              placeholder="—"
            />
          </FormPart>
        );
      })}
    </ButtonSheet>
  );
}
