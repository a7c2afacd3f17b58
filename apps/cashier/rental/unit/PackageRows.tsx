/*
 * Lists packages with their price and a line on when they end or why they can't be chosen. The
 * rows take `onSale`, totals and missing dishes ready-made from the parent and only decide how to
 * present them. `hasAllDishes` and `isOnSale` are exported separately: the first asks whether each
 * item has an entry in the price map, whatever its value, and so accepts a package without items;
 * the second checks the sales window. Pressing a row only reports its id, and the choice comes
 * back as `chosen`.
 */
import { pickName } from '@meradin/domain/catalog/localizedName';
import type { RentalConfig } from '@meradin/domain/rental/config';
import { rentalPackageOnSale } from '@meradin/domain/rental/price/dayWindow';
import { buildRentalSnapshot } from '@meradin/domain/rental/session/snapshot';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { fmtNum } from '../../kit/format/money';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { fmtDays, hoursText } from '../tariff/tariffText';
import { runsInto } from './timePlan';

type Sold = RentalConfig['packages'][number];

/** Packages or tickets of a unit; those that aren't sold at this hour can be seen, not chosen. */
export function PackageRows(props: {
  sold: readonly (Sold & {
    onSale: boolean;
    /**
     * Read only when `onSale` is false, to tell a missing dish from the wrong hour.
     */
    isIncomplete: boolean;
    /**
     * Dishes that have run out are named in the row but don't disable it.
     */
    ranOut: readonly CatalogItem[];
    total: number;
    /** What the same time costs without it. */
    byTheHour: number | undefined;
  })[];
  chosen: string | undefined;
  nowSec: number;
  bookedAt: number | null;
  /** When closing time ends the game; null where guests may play on. */
  closing: number | null;
  clock: (second: number) => string;
  onChoose: (id: string) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  // Names are compared after this step when duplicates are removed, so two items that read the
  // same in the current language are listed once.
  const nameOf = (item: CatalogItem) => pickName(item, locale);
  const { nowSec, bookedAt, closing, clock } = props;
  return (
    <View role="radiogroup" style={styles.rows}>
      {props.sold.map((each) => {
        // The hint that hourly play is cheaper needs `byTheHour` to be strictly below `total`: 40
        // against 50 shows it, 50 against 50 doesn't.
        const { id, name, onSale, isIncomplete, ranOut, total, byTheHour, duration_min } = each;
        const isChosen = id === props.chosen;
        // In seconds, like `nowSec`: 90 minutes from 36000 end at 41400.
        const end = nowSec + duration_min * 60;
        // A package that isn't on sale never counts as clashing, so its row keeps the reason why
        // it can't be bought and the muted colour.
        const clashes = onSale && bookedAt !== null && runsInto(end, bookedAt);
        // The first reason that applies wins: not on sale, then a booking in the way, then closing
        // time, then the plain end. With the end at 41400 and `closing` at 39600, the row names
        // 39600. A booking doesn't disable the row; only `onSale` does.
        const about = !onSale
          ? isIncomplete
            ? t('rental.start.noDish')
            : notNow(each, t, locale)
          : clashes
            ? t('rental.start.bookedFromTpl', { time: clock(bookedAt) })
            : closing !== null && end > closing
              ? t('rental.start.untilClosingTpl', { time: clock(closing) })
              : t('rental.start.untilTpl', { time: clock(end) });
        return (
          <Press
            key={id}
            label={`${name}, ${fmtNum(total)}, ${about}`}
            selected={isChosen}
            disabled={!onSale}
            onPress={() => props.onChoose(id)}
            style={[
              styles.row,
              {
                borderColor: isChosen ? theme.chosen : theme.chipBorder,
                backgroundColor: isChosen ? theme.chip : undefined,
              },
              !onSale && styles.faded,
            ]}
          >
            <View style={styles.grow}>
              <Text numberOfLines={2} style={styles.name}>
                {name}
              </Text>
              <Text style={[styles.about, { color: clashes ? theme.tonesGold.fg : theme.textMuted }]}>
                {about}
              </Text>
              {onSale && ranOut.length > 0 && (
                <Text style={[styles.about, { color: theme.tonesGold.fg }]}>
                  {t('till.soldOutTpl', { name: [...new Set(ranOut.map(nameOf))].join(', ') })}
                </Text>
              )}
              {onSale && byTheHour !== undefined && byTheHour < total && (
                <Text style={[styles.about, { color: theme.tonesGold.fg }]}>
                  {t('rental.start.hourCheaperTpl', { amount: fmtNum(byTheHour) })}
                </Text>
              )}
            </View>
            <Text style={styles.price}>{fmtNum(total)}</Text>
          </Press>
        );
      })}
    </View>
  );
}

/**
 * Explains a package outside its sales window. Without sales days there is no schedule to quote,
 * so the text stays general; otherwise days and hours are joined into one phrase.
 */
function notNow({ sales_days, sales_start_min, sales_end_min }: Sold, t: Translate, locale: string): string {
  if (!sales_days) return t('rental.start.notNow');
  const hours = hoursText({ start_min: sales_start_min, end_min: sales_end_min }, t, locale);
  return t('rental.start.soldAtTpl', { when: `${fmtDays(sales_days, t)} ${hours}` });
}

/** A package whose food is off the menu can't be had. */
export const hasAllDishes = ({ items }: Sold, prices: Record<string, unknown>): boolean =>
  items.every(({ item_variant_id }) => item_variant_id in prices);

/**
 * Tells whether the package may be sold on this table at `at`. The answer is always a boolean,
 * also when the configuration can't be turned into a snapshot.
 */
export function isOnSale(
  config: RentalConfig,
  tableId: string,
  { sales_days, sales_start_min, sales_end_min }: Sold,
  at: number,
): boolean {
  try {
    // The domain function takes these terms in camel case, while the configuration has them in
    // snake case.
    const terms = { salesDays: sales_days, salesStartMin: sales_start_min, salesEndMin: sales_end_min };
    // The same `at` serves for the snapshot and for the check, so both speak of one moment.
    return rentalPackageOnSale(terms, buildRentalSnapshot(config, tableId, at), at);
  } catch {
    // Any error thrown above counts as not on sale, so one bad package or table setting doesn't
    // break the whole list.
    return false;
  }
}

const styles = StyleSheet.create({
  rows: { gap: 8 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 64,
    paddingVertical: 8,
    paddingHorizontal: 14,
    borderRadius: 14,
    borderWidth: 2,
  },
  faded: { opacity: 0.55 },
  grow: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  about: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  price: { fontSize: 16, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
