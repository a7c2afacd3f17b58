/*
 * Edits what one channel charges, as a fixed price, a percentage or an added amount, and saves it
 * as channel price rules. What has been typed lives in the state of useMorePrices and is laid over
 * the stored rules at each render. From that the wanted rules are derived, then compared with the
 * stored ones to give those to write and those to end. If the new price clashes with a quantity
 * price, a question comes before saving. After a successful save the sheet goes back to the list
 * of channels.
 */
import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import { useState } from 'react';
import { archiveChannelPrice, createItemChannelPrice } from '../../../../api/catalog/itemWrites';
import { GhostButton } from '../../../../kit/controls/GhostButton';
import { FormPart } from '../../../../kit/form/FormPart';
import { fmtIDR, fmtNum } from '../../../../kit/format/money';
import { useAttempt } from '../../../../kit/load/useAttempt';
import { PadAmountTile } from '../../../../kit/pad/PadAmountTile';
import { Segmented } from '../../../../kit/settings/Segmented';
import { weighedUnitOf } from '../../../../order/weighedUnitOf';
import { useSizeLabel } from '../../../useSizeLabel';
import { itemWritten } from '../../../visibilitySignal';
import { EditorQuestion } from '../../EditorQuestion';
import { useEditorText } from '../../useEditorText';
import { weighPriceCheckLine } from '../../weigh/weighPriceCheckLine';
import { PriceField } from '../PriceField';
import { ruleChanges, rulesOf, type TypedChannel, typedOver, wantedRules } from './channelForm';
import { dearerFrom } from './dearerFrom';
import { PricesSheet } from './PricesSheet';
import { useMorePrices } from './useMorePrices';

/**
 * The ways a channel can be priced, in the order of the segments; each has its own input below and
 * its own translation key.
 */
const MODES = ['fixed', 'markup_pct', 'markup_minor'] as const;

/** The price of one channel: its own, or the usual one with something added. */
export function ChannelPriceSheet(props: {
  item: CatalogItem;
  sizes: readonly ItemVariant[];
  /**
   * Holds the channel and whatever has been changed so far; the list of channels opens this sheet
   * with the channel alone.
   */
  typed: TypedChannel;
}) {
  const { item, typed } = props;
  // Fields not touched yet are filled in from the stored rules, so read values from `form`, not
  // from `typed`.
  const form = typedOver(item.channel_prices, typed);
  const t = useEditorText();
  const sizeLabel = useSizeLabel();
  const { setOpen, close } = useMorePrices();
  const { busy, error, attempt } = useAttempt();
  const [isDoubted, setDoubted] = useState(false);
  const back = () => setOpen({ sheet: 'channels' });
  // Merges into `typed` and not into `form`, which keeps values taken from the stored rules from
  // passing as typed ones.
  const change = (part: Partial<TypedChannel>) => setOpen({ sheet: 'channels', form: { ...typed, ...part } });

  // A single size is treated like none: one price field and no size ids for the rules. The check
  // for dearer quantity prices further down still goes through props.sizes.
  const sizes = props.sizes.length > 1 ? props.sizes : [];
  const stored = rulesOf(item.channel_prices, form.channel);
  const wanted = wantedRules(
    form,
    sizes.map(({ id }) => id),
  );
  // With nothing to write and nothing to end, the save button gets no handler.
  const { write, end } = ruleChanges(stored, wanted);

  // The item as it would be after saving: this channel's rules are swapped for the wanted ones,
  // and those of other channels stay. It serves the check below and isn't sent anywhere.
  const withNew = {
    ...item,
    channel_prices: [
      ...item.channel_prices.filter(({ channel }) => channel !== form.channel),
      ...wanted.map((rule) => ({ ...rule, id: '', is_active: true })),
    ],
  };
  // The first quantity price found that dearerFrom objects to, or undefined. One is enough,
  // because the question names a single tier.
  const doubt = props.sizes
    .map((size) => dearerFrom(withNew, form.channel, size.id, sizes.length > 0 ? size : undefined))
    .find((tier) => tier !== undefined);

  // Takes its rules as an argument because the button for the usual price passes other ones:
  // nothing to write and all stored rules to end.
  const save = ({ write, end }: ReturnType<typeof ruleChanges>) =>
    attempt(async () => {
      try {
        // One request at a time, new rules before old ones are ended. A failure stops the rest and
        // skips back(), so the sheet stays open with what was typed.
        for (const rule of write) await createItemChannelPrice(item.id, rule);
        for (const { id } of end) await archiveChannelPrice(id);
        back();
      } finally {
        // What went through before a failure counts already.
        itemWritten();
      }
    });

  // Draws one fixed-price field, for a size or for the item as a whole. The usual price is just
  // the placeholder; the amounts already typed for other sizes are carried along, or a change here
  // would lose them.
  const price = (id: string, usual: number, size?: string) => (
    <PriceField
      key={id}
      item={item}
      size={size}
      value={form.amounts[id] ?? ''}
      onChange={(text) => change({ amounts: { ...typed.amounts, [id]: text } })}
      placeholder={fmtNum(usual)}
      clearLabel={t('channelPrice.usual')}
      disabled={busy}
    />
  );
  // For an added amount, the live line previews the item's usual price plus the signed entry:
  // 20.000 with -2.000 comes to 18.000.
  return (
    <PricesSheet
      title={t(`channelPrice.of.${form.channel}`)}
      error={error}
      busy={busy}
      onClose={close}
      onBack={back}
      addLabel={t('common.save')}
      onAdd={
        write.length + end.length > 0
          ? () => (doubt ? setDoubted(true) : void save({ write, end }))
          : undefined
      }
      beside={
        stored.length > 0 && (
          <GhostButton tone="danger" disabled={busy} onPress={() => void save({ write: [], end: stored })}>
            {t('channelPrice.asUsual')}
          </GhostButton>
        )
      }
    >
      <FormPart label={t('channelPrice.how')}>
        <Segmented
          full
          disabled={busy}
          options={MODES.map((id) => ({ id, label: t(`channelPrice.mode.${id}`) }))}
          value={form.mode}
          onChange={(mode) => change({ mode })}
        />
      </FormPart>
      {form.mode === 'fixed' &&
        (sizes.length > 0
          ? sizes.map((size, at) => price(size.id, size.unit_price_minor, sizeLabel(size, at)))
          : price('', item.unit_price_minor))}
      {form.mode === 'markup_pct' && (
        <FormPart label={t('channelPrice.percent')}>
          <PadAmountTile
            signed
            mode="percent"
            max={999}
            decimals={2}
            title={t('channelPrice.percent')}
            value={form.percent}
            onChange={(percent) => change({ percent })}
            disabled={busy}
          />
        </FormPart>
      )}
      {form.mode === 'markup_minor' && (
        <FormPart label={t('channelPrice.markup')}>
          <PadAmountTile
            signed
            title={t('channelPrice.markup')}
            value={form.markup}
            // What it comes to then.
            liveLine={(digits) =>
              weighPriceCheckLine(t, item.unit_price_minor + Number(digits), weighedUnitOf(item))
            }
            onChange={(markup) => change({ markup })}
            disabled={busy}
          />
        </FormPart>
      )}
      {doubt && (
        <EditorQuestion
          open={isDoubted}
          title={t('qtyPrice.outdated.titleTpl', { single: fmtIDR(doubt.single) })}
          body={t('qtyPrice.outdated.hintTpl', {
            tiers: `${t('qtyPrice.fromTpl', { n: doubt.min_qty })} ${fmtIDR(doubt.unit_price_minor)}`,
          })}
          yes={t('qtyPrice.dearer.yes')}
          no={t('qtyPrice.dearer.no')}
          onAnswer={(yes) => {
            // Closes the question whatever the answer. A no saves nothing and leaves the typed
            // values in place.
            setDoubted(false);
            if (yes) void save({ write, end });
          }}
        />
      )}
    </PricesSheet>
  );
}
