/*
 * Lists stock rows, each with a pill that says how much is left. The rows come ready in `stock`;
 * the card neither filters nor sorts them, it only chooses name, wording and colour for each.
 * Names are picked for the current locale, with `item_name` handed over beside the localized ones.
 * Without `onOpen` the head carries no link.
 */
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import type { DashboardAttention } from '@meradin/wire/reports/dashboard';
import { StyleSheet, View } from 'react-native';
import { useCurrentLang, useT } from '../i18n/I18nProvider';
import { langToLocale } from '../i18n/lang';
import { fmtStock } from '../kit/format/quantity';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { ReportCard } from '../reports/cards/ReportCard';
import { CardLink } from './CardLink';

interface StockCardProps {
  stock: DashboardAttention['stock'];
  onOpen: (() => void) | undefined;
}

/** What has to be bought or baked next. */
export function StockCard({ stock, onOpen }: StockCardProps) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  // The row key joins outlet and variant, because the same variant can be listed for more than one
  // outlet and its id alone would then repeat.
  return (
    <ReportCard
      testID="dasbor-stock"
      title={t('dasbor.inv.title')}
      trailing={onOpen && <CardLink label={t('dasbor.inv.open')} onPress={onOpen} />}
    >
      <View>
        {stock.rows.map(
          ({ outlet_id, item_variant_id, item_name, name_localized, stock: left, unit }, index) => {
            // Zero and less share the rose tone; the wording tells them apart. 3 left is gold with
            // the "left" text, 0 is rose with the "out" text, and -2 is rose with the "below" text
            // and the number 2, as the sign is taken off before formatting.
            const tone = left > 0 ? theme.tonesGold : theme.tonesRose;
            return (
              <View
                key={`${outlet_id} ${item_variant_id}`}
                style={[styles.row, index > 0 && [styles.next, { borderTopColor: theme.rowRule }]]}
              >
                <Text numberOfLines={2} style={styles.name}>
                  {pickLocalized(name_localized, locale, item_name)}
                </Text>
                <View style={[styles.pill, { backgroundColor: tone.bg }]}>
                  <Text style={[styles.left, { color: tone.fg }]}>
                    {left === 0
                      ? t('dasbor.inv.out')
                      : t(left < 0 ? 'dasbor.inv.belowTpl' : 'dasbor.inv.leftTpl', {
                          n: fmtStock(Math.abs(left), unit),
                        })}
                  </Text>
                </View>
              </View>
            );
          },
        )}
      </View>
    </ReportCard>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    minHeight: 44,
  },
  next: { borderTopWidth: 1 },
  name: { flexShrink: 1, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  pill: { paddingVertical: 4, paddingHorizontal: 10, borderRadius: 10 },
  left: { fontSize: 13, lineHeight: 18, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
