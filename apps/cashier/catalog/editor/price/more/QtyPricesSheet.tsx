/*
 * Lists the quantity prices of an item above a form for one more, which may be limited to one
 * channel. The typed figures are held in the state from useMorePrices and turned into numbers on
 * each render. Before anything is sent, the new tier is put into a copy of the item and run
 * through dearerFrom for the channels it would count on. If guests would then pay more for each
 * than for a single one, EditorQuestion asks first, and only a yes goes on to add.
 */
import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import { useState } from 'react';
import { archiveQtyPriceTier, createQtyPriceTier } from '../../../../api/catalog/itemWrites';
import { useOutlets } from '../../../../api/outlet/useTillOutlet';
import { newClientEventId } from '../../../../api/write/clientEventId';
import { FormPart } from '../../../../kit/form/FormPart';
import { fmtIDR } from '../../../../kit/format/money';
import { useAttempt } from '../../../../kit/load/useAttempt';
import { PadAmountTile } from '../../../../kit/pad/PadAmountTile';
import { useSizeLabel } from '../../../useSizeLabel';
import { itemWritten } from '../../../visibilitySignal';
import { EditorQuestion } from '../../EditorQuestion';
import { ChipChoice } from '../../info/ChipChoice';
import { useEditorText } from '../../useEditorText';
import { PriceField } from '../PriceField';
import { dearerFrom } from './dearerFrom';
import { PriceRow } from './PriceRow';
import { PricesSheet } from './PricesSheet';
import { priceChannels } from './priceChannels';
import { SizeChips } from './SizeChips';
import { newTier, type TierForm, useMorePrices } from './useMorePrices';

/**
 * The highest quantity the count pad accepts.
 */
const MOST = 9_999;

/** What one costs when a guest takes several. */
export function QtyPricesSheet({ item, sizes }: { item: CatalogItem; sizes: readonly ItemVariant[] }) {
  const t = useEditorText();
  const sizeLabel = useSizeLabel();
  const { open, setOpen, close } = useMorePrices();
  const outlets = useOutlets();
  const { busy, error, attempt } = useAttempt();
  const [isDoubted, setDoubted] = useState(false);
  // Below the hooks, which have to run on every render, also while this sheet is closed.
  if (open?.sheet !== 'several') return null;
  const { form } = open;
  // The answer to an earlier try may have been lost: other figures are another price.
  const change = (part: Partial<TierForm>) =>
    setOpen({ sheet: 'several', form: { ...form, ...part, eventId: newClientEventId() } });
  // Serves twice: for the name of a size, empty if it is the only one, and as the set of sizes
  // whose tiers are listed.
  const nameOf = new Map(sizes.map((size, at) => [size.id, sizes.length > 1 ? sizeLabel(size, at) : '']));
  // The filter makes a new array, so sorting in place doesn't reorder the tiers of the item
  // itself.
  const tiers = item.qty_price_tiers
    .filter(({ item_variant_id }) => nameOf.has(item_variant_id))
    .sort((a, b) => a.min_qty - b.min_qty);
  // Services have one price list.
  const hasOthers = outlets.some(({ vertical }) => vertical !== 'service');
  // Delivery can't be picked as a limit here, yet the check further down doesn't leave it out for
  // a price that counts everywhere.
  const channels = [
    ...(hasOthers ? (['dine_in'] as const) : []),
    ...priceChannels(outlets, []).flatMap((channel) => (channel === 'delivery' ? [] : [channel])),
  ];
  // An empty field becomes 0, which is below the least quantity of 2 and not above a price of 0,
  // so the add button stays disabled.
  const [min_qty, unit_price_minor] = [Number(form.minQty), Number(form.price)];

  // Undefined for an only size, which makes dearerFrom compare with the price of the item itself.
  const size = sizes.length > 1 ? sizes.find(({ id }) => id === form.sizeId) : undefined;
  /** As if it were added. */
  const withNew = {
    ...item,
    qty_price_tiers: [
      ...item.qty_price_tiers,
      {
        id: '',
        item_variant_id: form.sizeId,
        min_qty,
        unit_price_minor,
        is_active: true,
        channel: form.channel || null,
      },
    ],
  };
  // A limited price is checked on its own channel alone. Otherwise dine-in comes first, so that
  // the search below prefers it when several channels are dearer.
  const sold = form.channel
    ? [form.channel]
    : (['dine_in', ...priceChannels(outlets, item.channel_prices)] as const);
  // Takes the first channel where the lowest dearer quantity is the typed one. With 20,000 for one
  // and 95,000 each from five, the result has a quantity of 5 and asks; a tier that is dearer from
  // another quantity doesn't.
  const doubt = sold
    .map((channel) => dearerFrom(withNew, channel, form.sizeId, size))
    .find((tier) => tier?.min_qty === min_qty);
  // Dine-in is looked at first, so another channel here means that dine-in itself raised no doubt.
  // The question then names that channel and adds a hint about limiting the price.
  const isElsewhere = form.channel === '' && doubt !== undefined && doubt.channel !== 'dine_in';
  const add = () =>
    attempt(async () => {
      // Each edit renews the event id, while pressing the button again with unchanged figures
      // repeats it. The same price sent twice can thus be recognised as one.
      const { sizeId: item_variant_id, channel, eventId: client_event_id } = form;
      const tier = { item_variant_id, min_qty, unit_price_minor, client_event_id };
      // An empty choice leaves the channel out of the request altogether, which stands for a price
      // without a limit.
      await createQtyPriceTier(item.id, { ...tier, ...(channel && { channel }) });
      itemWritten();
      // Reached only after the write has succeeded, so a failed one keeps the figures and the id
      // for another try. The size is kept for the next tier.
      setOpen({ sheet: 'several', form: newTier(item_variant_id) });
    });
  const remove = (id: string) =>
    attempt(async () => {
      await archiveQtyPriceTier(id);
      itemWritten();
    });

  return (
    <PricesSheet
      title={t('morePrices.several')}
      hint={t('qtyPrice.hint')}
      error={error}
      busy={busy}
      onClose={close}
      addLabel={[t('qtyPrice.add'), nameOf.get(form.sizeId)].filter(Boolean).join(' · ')}
      onAdd={min_qty >= 2 && unit_price_minor > 0 ? () => (doubt ? setDoubted(true) : void add()) : undefined}
    >
      {tiers.map((tier) => {
        // Missing parts drop out: a tier for an only size and for all channels has no note, one
        // with both reads like "Large · Takeaway".
        const notes = [
          nameOf.get(tier.item_variant_id),
          tier.channel && t(`channelPrice.of.${tier.channel}`),
        ];
        const label = t('qtyPrice.fromTpl', { n: tier.min_qty });
        return (
          <PriceRow
            key={tier.id}
            label={label}
            note={notes.filter(Boolean).join(' · ')}
            price={fmtIDR(tier.unit_price_minor)}
            removeLabel={t('qtyPrice.removeTpl', { label })}
            onRemove={busy ? undefined : () => void remove(tier.id)}
          />
        );
      })}
      <SizeChips sizes={sizes} value={form.sizeId} onChange={(sizeId) => change({ sizeId })} />
      <FormPart label={t('qtyPrice.from')} hint={t('qtyPrice.fromHint')}>
        <PadAmountTile
          mode="count"
          max={MOST}
          title={t('qtyPrice.from')}
          value={form.minQty}
          onChange={(minQty) => change({ minQty })}
          placeholder="—"
          disabled={busy}
        />
      </FormPart>
      <PriceField
        item={item}
        label={t('qtyPrice.each')}
        value={form.price}
        onChange={(price) => change({ price })}
        disabled={busy}
      />
      <FormPart label={t('qtyPrice.only')} hint={form.channel ? undefined : t('qtyPrice.everywhere')}>
        <ChipChoice
          options={channels.map((id) => ({ id, label: t(`channelPrice.of.${id}`) }))}
          value={form.channel}
          onChange={(id) => change({ channel: channels.find((channel) => channel === id) ?? '' })}
        />
      </FormPart>
      <EditorQuestion
        open={isDoubted}
        title={t(isElsewhere ? 'qtyPrice.dearer.atTpl' : 'qtyPrice.dearer.titleTpl', {
          price: fmtIDR(unit_price_minor),
          single: fmtIDR(doubt?.single ?? 0),
          channel: t(`channelPrice.of.${doubt?.channel ?? 'dine_in'}`),
        })}
        body={[t('qtyPrice.dearer.hintTpl', { n: min_qty }), isElsewhere && t('qtyPrice.dearer.onlyHint')]
          .filter(Boolean)
          .join(' ')}
        yes={t('qtyPrice.dearer.yes')}
        no={t('qtyPrice.dearer.no')}
        onAnswer={(yes) => {
          // Closed for either answer; after a no, the figures are still there to be corrected.
          setDoubted(false);
          if (yes) void add();
        }}
      />
    </PricesSheet>
  );
}
