/*
 * Takes a typed coupon code, looks it up among the promotions the caller passes in, tries the
 * match, and hands it on once no reason stands against it. Lookup, trial and handover run inside
 * one attempt, whose busy flag disables the button and whose problem text appears under the field.
 */
import type { Promotion } from '@meradin/wire/promo/promotions';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { TextField } from '../../kit/form/TextField';
import { useAttempt } from '../../kit/load/useAttempt';
import { ProblemText } from '../../kit/text/ProblemText';
import { findCouponPromo } from '../../promo/couponCodes';
import { promoReasonText } from '../../promo/promoTexts';
import type { useOffers } from './useOffers';

/** For the code that a guest brings. */
export function CouponCodeField(props: {
  found: ReturnType<typeof useOffers>;
  onFound: (promotion: Promotion, code: string) => unknown;
}) {
  const t = useT();
  const locale = useLocale();
  const [code, setCode] = useState('');
  const { busy, problem, setError, attempt } = useAttempt();
  const { promotions, tryOne, lines } = props.found;
  const use = async () => {
    // The button is disabled for blank text, but the keyboard's submit calls this directly, so
    // blanks have to stop here too.
    if (code.trim() === '') return;
    await attempt(async () => {
      const promotion = await findCouponPromo(promotions, code);
      if (!promotion) return setError(t('promo.coupon.unknown'));
      const { reason } = tryOne(promotion, true);
      // A code that exists can still be turned down; the cashier then reads why, and onFound is
      // not called.
      if (reason) return setError(promoReasonText({ promotion, reason }, lines, t, locale));
      // Awaited, so that a failure in the caller's step rejects inside the attempt instead of
      // going unhandled.
      await props.onFound(promotion, code.trim());
    });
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
              // A refusal belongs to the code it was given for, so the first changed character
              // takes it away.
              setError(null);
            }}
            onSubmitEditing={() => void use()}
          />
        </View>
        <GhostButton disabled={busy || code.trim() === ''} onPress={() => void use()}>
          {t('promo.coupon.use')}
        </GhostButton>
      </View>
      <ProblemText style={styles.fault}>{problem}</ProblemText>
    </View>
  );
}

const styles = StyleSheet.create({
  part: { gap: 6 },
  row: { flexDirection: 'row', gap: 8 },
  field: { flex: 1 },
  fault: { paddingHorizontal: 16, fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
