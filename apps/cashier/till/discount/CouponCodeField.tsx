import type { Promotion } from '@meradin/wire/promo/promotions';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { GhostButton } from '../../kit/controls/GhostButton';
import { TextField } from '../../kit/form/TextField';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { findCouponPromo } from '../../promo/couponCodes';
import { promoReasonText } from '../../promo/promoTexts';
import type { useOffers } from './useOffers';

/** For the code that a guest brings. */
export function CouponCodeField(props: {
  found: ReturnType<typeof useOffers>;
  onFound: (promotion: Promotion, code: string) => unknown;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const [code, setCode] = useState('');
  const [isBusy, setBusy] = useState(false);
  const [fault, setFault] = useState<string | null>(null);
  const { promotions, tryOne, lines } = props.found;
  const use = async () => {
    if (isBusy || code.trim() === '') return;
    setBusy(true);
    const promotion = await findCouponPromo(promotions, code);
    setBusy(false);
    if (!promotion) return setFault(t('promo.coupon.unknown'));
    const { reason } = tryOne(promotion, true);
    if (reason) return setFault(promoReasonText({ promotion, reason }, lines, t, locale));
    await props.onFound(promotion, code.trim());
  };
  return (
    <View style={styles.part}>
      <View style={styles.row}>
        <View style={styles.field}>
          <TextField
            size="lg"
            value={code}
            maxLength={40}
            autoCapitalize="characters"
            autoCorrect={false}
            placeholder={t('promo.coupon.placeholder')}
            accessibilityLabel={t('promo.coupon.placeholder')}
            onChangeText={(text) => {
              setCode(text);
              setFault(null);
            }}
            onSubmitEditing={() => void use()}
          />
        </View>
        <GhostButton disabled={isBusy || code.trim() === ''} onPress={() => void use()}>
          {t('promo.coupon.use')}
        </GhostButton>
      </View>
      {fault && (
        <View role="alert">
          <Text style={[styles.fault, { color: theme.tonesRose.fg }]}>{fault}</Text>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  part: { gap: 6 },
  row: { flexDirection: 'row', gap: 8 },
  field: { flex: 1 },
  fault: { paddingHorizontal: 16, fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
