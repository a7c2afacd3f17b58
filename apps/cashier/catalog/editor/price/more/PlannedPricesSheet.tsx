/*
 * Lists the planned prices of an item, each of which can be cancelled or put into force at once,
 * above a form for one more. What is typed lives in the state from useMorePrices, so every edit
 * writes the whole form back with setOpen. Adding first looks for doubts: if there is one,
 * SaveQuestion is asked and a yes runs the same add. Writes go through one attempt, which gives
 * the busy flag and the error, and the planned prices are reloaded after a write has succeeded.
 */
import { pickName } from '@meradin/domain/catalog/localizedName';
import { formatWeighedRate } from '@meradin/domain/money/weighedRate';
import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import { useState } from 'react';
import {
  applyScheduledPriceNow,
  cancelScheduledPrice,
  createScheduledPrice,
  fetchPlannedPrices,
} from '../../../../api/catalog/itemWrites';
import { clockNow } from '../../../../api/http/serverClock';
import { newClientEventId } from '../../../../api/write/clientEventId';
import { useLocale } from '../../../../i18n/I18nProvider';
import { GhostButton } from '../../../../kit/controls/GhostButton';
import { outletDayTime } from '../../../../kit/format/days';
import { useAttempt } from '../../../../kit/load/useAttempt';
import { weighedUnitOf } from '../../../../order/weighedUnitOf';
import { useSizeLabel } from '../../../useSizeLabel';
import { itemWritten } from '../../../visibilitySignal';
import { isSame } from '../../mergeDraft';
import { SaveQuestion } from '../../SaveQuestion';
import { priceDoubts, type SaveDoubt } from '../../saveDoubts';
import { useEditorText } from '../../useEditorText';
import { PriceField } from '../PriceField';
import { PlanMoment } from './PlanMoment';
import { PriceRow } from './PriceRow';
import { PricesSheet } from './PricesSheet';
import { isLater, planInstant } from './planTime';
import { SizeChips } from './SizeChips';
import { newPlan, type PlanForm, useMorePrices } from './useMorePrices';
import type { PlannedPrices } from './usePlannedPrices';
import { usePlanOffset } from './usePlanOffset';

/** Prices that take over by themselves at their time, by the outlet's clock. */
export function PlannedPricesSheet(props: {
  item: CatalogItem;
  sizes: readonly ItemVariant[];
  planned: PlannedPrices;
}) {
  const { item, sizes, planned } = props;
  const t = useEditorText();
  const sizeLabel = useSizeLabel();
  const locale = useLocale();
  const { open, setOpen, close } = useMorePrices();
  const { busy, error, attempt } = useAttempt();
  const offset = usePlanOffset();
  const [doubt, setDoubt] = useState<SaveDoubt>();
  // All hooks stand above this line, since the sheet stays mounted while another one, or none, is
  // open. It also tells the compiler that the form is a plan.
  if (open?.sheet !== 'planned') return null;

  const { form } = open;
  // The event id stays the same unless it is passed in, so a price edited after a failed try is
  // sent under the old id. The add below depends on knowing this.
  const change = (part: Partial<PlanForm>) => setOpen({ sheet: 'planned', form: { ...form, ...part } });
  // An only size gets an empty name, which drops out of the button's label and the note of each
  // row.
  const nameOf = new Map(sizes.map((size, at) => [size.id, sizes.length > 1 ? sizeLabel(size, at) : '']));
  const price = Number(form.price);
  const effective_at = planInstant(clockNow(), offset, form.day, form.time);
  const isToCome = isLater(effective_at);

  /** Other prices may have been planned, or changed, by then. */
  const [found] = priceDoubts(item, form.sizeId, price);
  // Sends the plan under the form's event id and compares the answer with what was asked for. The
  // form starts anew, for the same size, only when everything before has succeeded; a failure
  // leaves what was typed in place for another try.
  const add = () =>
    attempt(async () => {
      // Without a valid instant it ends before anything is sent.
      if (!effective_at) return;
      const wanted = { item_variant_id: form.sizeId, new_unit_price_minor: price, effective_at };
      const plan = (client_event_id: string) => createScheduledPrice(item.id, { ...wanted, client_event_id });
      const made = await plan(form.eventId);
      // Laying the wanted values over the answer changes nothing if they are already in it. If
      // 15,000 had arrived unnoticed and 14,000 is now sent under the same id, the answer still
      // says 15,000 and the two differ.
      if (!isSame({ ...made, ...wanted }, made)) {
        // An earlier try had arrived, whose answer was lost: what is typed now takes its place.
        const pending = await fetchPlannedPrices(item.id);
        // The earlier plan may have left the pending list in the meantime, and then there is
        // nothing to cancel.
        if (pending.some(({ id }) => id === made.id)) await cancelScheduledPrice(made.id);
        // The old id belongs to the earlier plan and would only bring that one back.
        const eventId = newClientEventId();
        // Kept in the form before sending, so that if this send fails too, the next try repeats
        // the new id instead of the old one.
        change({ eventId });
        await plan(eventId);
      }
      await planned.reload();
      setOpen({ sheet: 'planned', form: newPlan(form.sizeId) });
    });
  // Takes a promise, so the write is already on its way when this is called. Other views are told
  // about the item only once it has succeeded, and the list is read again after that.
  const settle = (write: Promise<void>) =>
    attempt(async () => {
      await write;
      itemWritten();
      await planned.reload();
    });

  return (
    <PricesSheet
      title={t('morePrices.planned')}
      hint={t('plannedPrice.hint')}
      error={error}
      busy={busy}
      onClose={close}
      addLabel={[t('plannedPrice.add'), nameOf.get(form.sizeId)].filter(Boolean).join(' · ')}
      onAdd={price > 0 && isToCome ? () => (found ? setDoubt(found) : void add()) : undefined}
    >
      {planned.prices.map((each) => {
        const label = outletDayTime(each.effective_at, offset, locale);
        return (
          <PriceRow
            key={each.id}
            label={label}
            note={nameOf.get(each.item_variant_id) ?? ''}
            price={formatWeighedRate(each.new_unit_price_minor, weighedUnitOf(item))}
            removeLabel={t('plannedPrice.cancelTpl', { when: label })}
            onRemove={busy ? undefined : () => void settle(cancelScheduledPrice(each.id))}
          >
            <GhostButton disabled={busy} onPress={() => void settle(applyScheduledPriceNow(each.id))}>
              {t('plannedPrice.now')}
            </GhostButton>
          </PriceRow>
        );
      })}
      <SizeChips sizes={sizes} value={form.sizeId} onChange={(sizeId) => change({ sizeId })} />
      <PriceField
        item={item}
        label={t('plannedPrice.price')}
        value={form.price}
        onChange={(text) => change({ price: text })}
        disabled={busy}
      />
      <PlanMoment day={form.day} time={form.time} onChange={change} busy={busy} />
      <SaveQuestion
        doubt={doubt}
        name={pickName(item, locale)}
        onAnswer={(yes) => {
          // Cleared for either answer. A no leaves the form as it was typed; a yes adds without
          // asking again.
          setDoubt(undefined);
          if (yes) void add();
        }}
      />
    </PricesSheet>
  );
}
