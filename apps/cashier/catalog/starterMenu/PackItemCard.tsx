import { StyleSheet, View } from 'react-native';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { LANG_ORDER } from '../../i18n/lang';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { PackItem } from './packs/packParts';

/** One thing that could be on the menu, or is. Its price can be changed. */
export function PackItemCard(props: {
  item: PackItem;
  /** Missing where the menu has more than one for it. */
  price: number | undefined;
  isPicked: boolean;
  /** The business sells it already. */
  isThere: boolean;
  onToggle: () => void;
  onPrice: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { item, price, isPicked, isThere } = props;
  const name = item.name[LANG_ORDER.indexOf(useCurrentLang())] || item.name[0];
  const amount =
    fmtIDR(price ?? item.price) + (item.perKg || item.unit === 'kg' ? '/kg' : item.unit ? '/100 g' : '');
  const shown = item.from ? t('starterMenu.fromTpl', { price: amount }) : amount;
  return (
    <View
      style={[
        styles.card,
        {
          backgroundColor: theme.chip,
          borderColor: isPicked ? theme.text : theme.chip,
        },
      ]}
    >
      <Press
        role="checkbox"
        checked={isPicked}
        label={name}
        disabled={isThere}
        onPress={props.onToggle}
        style={styles.name}
      >
        <View
          style={[
            styles.tick,
            { borderColor: isPicked ? theme.text : isThere ? theme.chip : theme.textMuted },
            isPicked && { backgroundColor: theme.text },
          ]}
        >
          {isPicked && <I.Check size={14} color={theme.surface} />}
          {isThere && <I.Check size={14} color={theme.textMuted} />}
        </View>
        <View style={styles.texts}>
          <Text style={styles.label}>{name}</Text>
          {isThere && <SubText style={styles.there}>{t('starterMenu.isThere')}</SubText>}
        </View>
      </Press>
      <Press
        label={t('starterMenu.priceOfTpl', { name, price: shown })}
        disabled={price === undefined || !(isPicked || isThere)}
        onPress={props.onPrice}
        style={styles.price}
      >
        {price !== undefined && (
          <Text style={[styles.amount, { color: isPicked || isThere ? theme.text : theme.textMuted }]}>
            {shown}
          </Text>
        )}
      </Press>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    flexGrow: 1,
    flexBasis: 280,
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: 16,
    borderWidth: 1.5,
  },
  name: { flex: 1, minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 12, paddingLeft: 14 },
  tick: {
    width: 22,
    height: 22,
    borderRadius: 7,
    borderWidth: 1.5,
    alignItems: 'center',
    justifyContent: 'center',
  },
  texts: { flex: 1 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  there: { fontSize: 13, lineHeight: 17 },
  price: { maxWidth: '46%', minHeight: 56, justifyContent: 'center', paddingHorizontal: 14 },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '700', textAlign: 'right' },
});
