/*
 * Turns one history entry into a title and a text of the change. titleOf chooses the title by the
 * field, and valueText words the old and the new value, first by field and then by the type of the
 * value. historyText puts the two together and leaves the change empty for fields whose values
 * aren't shown.
 */
import type { ItemHistoryEntry } from '@meradin/wire/catalog/itemHistory';
import type { ItemVariant } from '@meradin/wire/catalog/items';
import type { Translate } from '../../../i18n/translate';
import { fmtIDR, fmtNum } from '../../../kit/format/money';
import { localizedVariantName, variantLabel } from '../../variantLabel';

type Entry = Pick<ItemHistoryEntry, 'field' | 'about' | 'item_variant_id' | 'from' | 'to'>;

/**
 * Each of these doubles as the end of a translation key in titleOf, so a new one needs a text
 * under itemHistory.
 */
const FIELDS = ['unit_price_minor', 'wholesale_price_minor', 'name_localized', 'archived_at', 'is_sellable'];
const WITH_VALUES = [...FIELDS, 'channel_price', 'qty_price', 'option_price', 'outlet_channel'];

const NOTHING = '—';

/** What was changed, and from what to what. */
export function historyText(entry: Entry, t: Translate, sizes: readonly ItemVariant[], locale?: string) {
  // A size is named only when the item has several. Otherwise this is false or undefined, which
  // the filter in the title drops.
  const size = sizes.length > 1 && sizes.find(({ id }) => id === entry.item_variant_id);
  const title = [titleOf(entry, t), size && variantLabel(size, 0, { locale })].filter(Boolean).join(' · ');
  const hasValues = WITH_VALUES.includes(entry.field);
  const { field, from, to } = entry;
  const [before, after] = [valueText(field, from, t), valueText(field, to, t)];
  if (!hasValues) return { title, change: '' };
  // With nothing before, only the new value is shown. A value that was taken away still shows both
  // sides, ending in the dash.
  return { title, change: before === NOTHING ? after : `${before} → ${after}` };
}

function titleOf({ field, about }: Entry, t: Translate): string {
  const { channel, min_qty: n = '', outlet = '', name = '' } = about ?? {};
  const on = channel && t(`channelPrice.of.${channel}`);
  switch (field) {
    case 'channel_price':
      return t('itemHistory.channelPriceTpl', { channel: on ?? '' });
    case 'qty_price':
      return [t('itemHistory.qtyPriceTpl', { n }), on].filter(Boolean).join(' · ');
    case 'option_price':
      return t('itemHistory.optionPriceTpl', { name });
    case 'outlet_channel':
      return [outlet, on].filter(Boolean).join(' · ');
    default:
      // A field not known here gets the general title instead of asking for a key that may not
      // exist. 'created' has a title of its own but no values.
      return t(`itemHistory.${[...FIELDS, 'created'].includes(field) ? field : 'details'}`);
  }
}

function valueText(field: string, value: unknown, t: Translate): string {
  // A set time reads as no and null as yes, the other way round from the booleans below. This has
  // to come first: null would otherwise end as a dash, and a date as text would reach the last
  // line.
  if (field === 'archived_at') return t(value ? 'itemHistory.no' : 'itemHistory.yes');
  if (typeof value === 'boolean') return t(value ? 'itemHistory.yes' : 'itemHistory.no');
  if (typeof value === 'number') return fmtIDR(value);
  if (field === 'name_localized')
    return localizedVariantName(value as Record<string, string> | null) || NOTHING;
  if (typeof value !== 'string') return NOTHING;
  // What is added to the usual price: a percentage, or an amount.
  const added = /^\+?(-?\d+)$/.exec(value)?.[1];
  // '-10' becomes a true minus sign and 10; '5000' and '+5000' both get a plus before the
  // formatted number.
  if (added) return `${Number(added) < 0 ? '−' : '+'}${fmtNum(Math.abs(Number(added)))}`;
  // What is left is text that isn't a whole number: '12.5%' becomes '+12,5%'. The plus is added
  // only when the text starts with a digit.
  return value.replace(/^(\d)/, '+$1').replace('.', ',');
}
