/*
 * Shows at most one hint beside a sale. The notice for what is sold first comes before all else
 * and cannot be pressed; the way to the intake form appears only where there is an intake, it is
 * not open yet and the cart holds something that could stay.
 */
import { StyleSheet } from 'react-native';
import { useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { SubText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { couldStay } from './dropOff';
import { useChooseIntake, useHasIntake, useIsIntake } from './intakeMode';
import { useIsSoldFirst } from './soldFirst';

/** Leads from a sale to the form for what stays here. */
export function DirectHint() {
  // All hooks stand above the first return, since their order must not depend on which hint is
  // shown.
  const t = useT();
  const theme = useThemeOnly();
  const hasIntake = useHasIntake();
  const choose = useChooseIntake();
  const isIntake = useIsIntake();
  const isMeantToStay = useCart(couldStay);
  const isSoldFirst = useIsSoldFirst();
  if (isSoldFirst) return <SubText style={[styles.hint, styles.text]}>{t('titipanForm.soldFirst')}</SubText>;
  if (!hasIntake || isIntake || !isMeantToStay) return null;
  return (
    <Press onPress={() => choose(true)} style={styles.hint}>
      <SubText style={styles.text}>{t('titipanForm.directHint')}</SubText>
      <I.Chevron size={16} color={theme.textMuted} />
    </Press>
  );
}

/**
 * Pressed with a finger, the hint keeps a height of 44 even with one line of text.
 */
const styles = StyleSheet.create({
  hint: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 6, paddingHorizontal: 16 },
  text: { flex: 1, fontSize: 14, lineHeight: 18, fontWeight: '600' },
});
