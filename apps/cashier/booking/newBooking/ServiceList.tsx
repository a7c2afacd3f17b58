/*
 * Lists the services that can be booked and puts the tapped one on a guest of the draft. The items
 * are narrowed first to bookable services with a known duration, then by the search text. A
 * service without sizes is added at once; one with sizes unfolds them, and a tap on a size adds
 * it. Both ways end in the same function, which has draftLineOf build the line, stores it with
 * addService and then calls onPicked. Only the search text and the open row are kept here; the
 * booking itself lives in the draft store.
 */
import { isBookedAhead } from '@meradin/domain/booking/bookable';
import { pickName } from '@meradin/domain/catalog/localizedName';
import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useItemsHere } from '../../catalog/useItemsHere';
import { useSizeLabel } from '../../catalog/useSizeLabel';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { SearchBox } from '../../kit/form/SearchBox';
import { fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { addService } from './bookingDraft';
import { draftLineOf } from './draftLineOf';
import { bookingSizes, knownMinutes, serviceRange, sizeMinutes } from './serviceSizes';

/** Shorter lists are read faster than searched. */
const SEARCH_FROM = 10;

/** What can be booked; a service with sizes opens them first. */
export function ServiceList(props: {
  /**
   * Index into the draft's guests, from 0. With an index that no guest has, no line is added.
   */
  guest: number;
  /** What they have asked for already: only its size is missing. */
  asked?: string | undefined;
  /**
   * Runs after addService, even if there was no draft to add to.
   */
  onPicked: () => void;
}) {
  const { guest, asked, onPicked } = props;
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const labelOf = useSizeLabel();
  const items = useItemsHere();
  const [query, setQuery] = useState('');
  // The prop counts only on the first render: a later change moves another service to the top but
  // doesn't open it. One id is held, so opening a service folds the one before.
  const [openItem, setOpenItem] = useState<string | null>(asked ?? null);
  // A plain service without a duration counts as 30 minutes and stays. A set is left out when
  // neither it nor its parts give a duration.
  const services = useMemo(
    () => items.filter((item) => isBookedAhead(item, 'service') && knownMinutes(item) !== null),
    [items],
  );
  const wanted = query.trim().toLocaleLowerCase();
  // An empty search matches everything, as every string includes the empty one. The sort is in
  // place but works on the new array from filter, so the memoised list keeps its order. The
  // service asked for comes first; all other pairs compare as 0 and stay as they were.
  const found = services
    .filter((item) => pickName(item, locale).toLocaleLowerCase().includes(wanted))
    .sort((a, b) => Number(b.id === asked) - Number(a.id === asked));
  const add = (item: CatalogItem, size?: ItemVariant, label?: string) => {
    addService(guest, draftLineOf(item, size, label));
    onPicked();
  };
  return (
    <View>
      {services.length > SEARCH_FROM && (
        <View style={styles.search}>
          <SearchBox value={query} onChange={setQuery} label={t('booking.create.findService')} onPaper />
        </View>
      )}
      {found.length === 0 && <MutedText style={styles.none}>{t('booking.create.noService')}</MutedText>}
      {found.map((item) => {
        // Null when there are fewer than two sizes to choose from. That decides below whether a
        // tap unfolds the row or adds the service.
        const range = serviceRange(item);
        const isOpen = openItem === item.id;
        const minutes = range ? spread(range.minLo, range.minHi) : String(sizeMinutes(item));
        const price = range ? spread(range.priceLo, range.priceHi) : fmtNum(item.unit_price_minor);
        const from = item.price_is_minimum ? `${t('tiles.from')} ` : '';
        return (
          <View key={item.id} style={[styles.item, { borderColor: theme.rowRule }]}>
            <Press
              testID={`bk-service-${item.id}`}
              expanded={range ? isOpen : undefined}
              onPress={() => (range ? setOpenItem(isOpen ? null : item.id) : add(item))}
              style={styles.row}
            >
              <View style={styles.grow}>
                <Text style={styles.name}>{pickName(item, locale)}</Text>
                <MutedText style={styles.fact}>{t('booking.create.mins', { min: minutes })}</MutedText>
              </View>
              <Text style={styles.price}>{from + price}</Text>
              {range ? (
                isOpen ? (
                  <I.ChevronU size={18} color={theme.textMuted} />
                ) : (
                  <I.ChevronD size={18} color={theme.textMuted} />
                )
              ) : (
                <I.Plus size={18} color={theme.textSub} />
              )}
            </Press>
            {isOpen &&
              bookingSizes(item).map((size, at) => {
                // The label shown here is also stored in the line's name, so the draft reads like
                // the row that was tapped.
                const label = labelOf(size, at, t('variantPicker.defaultLabel'));
                return (
                  <Press
                    key={size.id}
                    testID={`bk-size-${size.id}`}
                    onPress={() => add(item, size, label)}
                    style={[styles.row, styles.size]}
                  >
                    <View style={styles.grow}>
                      <Text style={styles.sizeName}>{label}</Text>
                      <MutedText style={styles.fact}>
                        {t('booking.create.mins', { min: sizeMinutes(item, size) })}
                      </MutedText>
                    </View>
                    <Text style={styles.price}>{fmtNum(size.unit_price_minor)}</Text>
                    <I.Plus size={18} color={theme.textSub} />
                  </Press>
                );
              })}
          </View>
        );
      })}
    </View>
  );
}

/**
 * Sizes of 30 and 45 minutes give "30–45"; if both take 30 it is just "30".
 */
const spread = (lo: number, hi: number) => (lo === hi ? fmtNum(lo) : `${fmtNum(lo)}–${fmtNum(hi)}`);

const styles = StyleSheet.create({
  search: { flexDirection: 'row', minHeight: 44, paddingVertical: 4 },
  none: { paddingVertical: 24, fontSize: 15, lineHeight: 20, textAlign: 'center' },
  item: { borderBottomWidth: 1 },
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 12 },
  size: { paddingLeft: 16 },
  grow: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  sizeName: { fontSize: 15, lineHeight: 20, fontWeight: '500' },
  fact: { fontSize: 13, lineHeight: 18 },
  price: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
});
