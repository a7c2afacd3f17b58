import type { ChannelPrice } from '@meradin/wire/catalog/items';
import type { NewChannelPrice } from '@meradin/wire/catalog/itemWrites';
import { padPercentApi, percentPadText } from '../../../../kit/pad/padValue';
import type { PriceChannel } from './priceChannels';

/** What an item costs on one channel, as it is typed. */
export interface ChannelForm {
  channel: PriceChannel;
  mode: ChannelPrice['mode'];
  /** For mode "fixed", by size; "" stands for the item itself. */
  amounts: Readonly<Record<string, string>>;
  markup: string;
  percent: string;
}

/** Only what was typed: the rest is as it is by now, whoever has changed it since the sheet was opened. */
export type TypedChannel = Pick<ChannelForm, 'channel'> & Partial<ChannelForm>;

export const rulesOf = (prices: readonly ChannelPrice[], channel: PriceChannel) =>
  prices.filter((price) => price.is_active && price.channel === channel);

export function channelForm(channel: PriceChannel, prices: readonly ChannelPrice[]): ChannelForm {
  const rules = rulesOf(prices, channel);
  const whole = rules.find(({ variant_id }) => !variant_id);
  return {
    channel,
    // A size with a price of its own comes before what counts for all.
    mode: rules.some(({ variant_id }) => variant_id) ? 'fixed' : (whole?.mode ?? 'fixed'),
    amounts: Object.fromEntries(
      rules.map(({ variant_id, price_minor }) => [variant_id ?? '', String(price_minor ?? '')]),
    ),
    markup: String(whole?.markup_minor ?? ''),
    percent: whole?.markup_pct ? percentPadText(whole.markup_pct) : '',
  };
}

export function typedOver(prices: readonly ChannelPrice[], typed: TypedChannel): ChannelForm {
  const now = channelForm(typed.channel, prices);
  return { ...now, ...typed, amounts: { ...now.amounts, ...typed.amounts } };
}

/** The rules that the form asks for. A fixed price says nothing about sizes, so each has its own. */
export function wantedRules(form: ChannelForm, sizeIds: readonly string[]): NewChannelPrice[] {
  const { channel, mode } = form;
  if (mode === 'markup_pct') {
    const markup_pct = padPercentApi(form.percent);
    return markup_pct && Number(markup_pct) !== 0 ? [{ channel, mode, markup_pct }] : [];
  }
  if (mode === 'markup_minor') {
    const markup_minor = Number(form.markup) || 0;
    return markup_minor !== 0 ? [{ channel, mode, markup_minor }] : [];
  }
  return (sizeIds.length > 0 ? sizeIds : ['']).flatMap((id) => {
    const price_minor = Number(form.amounts[id]) || 0;
    return price_minor > 0 ? [{ channel, mode, price_minor, ...(id && { variant_id: id }) }] : [];
  });
}

const FIELDS = ['mode', 'price_minor', 'markup_minor', 'markup_pct'] as const;

/** What to write and what to end, so that the channel has the wanted rules and no others. */
export function ruleChanges(stored: readonly ChannelPrice[], wanted: readonly NewChannelPrice[]) {
  const forSame = (a: { variant_id?: string | null }, b: { variant_id?: string | null }) =>
    (a.variant_id ?? '') === (b.variant_id ?? '');
  return {
    write: wanted.filter((rule) => {
      const known = stored.find((each) => forSame(each, rule));
      return !known || FIELDS.some((field) => (known[field] ?? null) !== (rule[field] ?? null));
    }),
    end: stored.filter((known) => !wanted.some((rule) => forSame(rule, known))),
  };
}
