/*
 * Shows a row on the phone for as long as there is an update to offer. Text and action both come
 * from useUpdateOffer, so the row keeps no state of its own.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Pill } from '../../kit/phone/Pill';
import { Text } from '../../kit/text/Text';
import { usePhoneTheme } from '../../kit/theme/phoneTheme';
import { useUpdateOffer } from './useUpdateOffer';

/**
 * The row's own styles come after the caller's and win, so a caller can't change its padding or
 * least height.
 */
export function PhoneUpdateMoreRow({ style }: { style?: StyleProp<ViewStyle> }) {
  const t = useT();
  const pt = usePhoneTheme();
  const offer = useUpdateOffer();
  // Stands after all hooks, since React needs the same hooks in each render.
  if (!offer) return null;
  return (
    <Press onPress={offer.onPress} style={[style, styles.row]}>
      <I.Sparkles color={pt.acInk} />
      <View style={styles.texts}>
        <Text style={styles.title}>{t('updateNotice.rowTitle')}</Text>
        <Text style={[styles.body, { color: pt.ink40 }]}>{offer.desc}</Text>
      </View>
      <Pill tone="success">{t('updateNotice.newBadge')}</Pill>
    </Press>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 14, minHeight: 64, padding: 14 },
  texts: { flex: 1 },
  title: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  body: { fontSize: 12.5, lineHeight: 16 },
});
