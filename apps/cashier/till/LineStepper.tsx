/*
 * Shows a line's quantity with a button on either side, or the bare number when `fixed`. A tap
 * sends -1 or 1 through `changeCart` to `stepQty`, and the number drawn is whatever the cart then
 * hands back as `line`.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { I, type IconComponent } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import type { CartLine } from '../order/cartLine';
import { stepQty } from './cart';
import { changeCart } from './cartStore';

/** One fewer, how many, one more. What the kitchen has shows its count alone. */
export function LineStepper({ line, fixed }: { line: CartLine; fixed: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  // Only the id comes from the drawn line. The quantity is worked out from the cart given to the
  // updater, so a second quick tap doesn't start from a number that is out of date.
  const step = (by: number) => changeCart((cart) => stepQty(cart, line.id, by));
  return (
    <View style={[styles.track, !fixed && { backgroundColor: theme.chip }]}>
      {!fixed && <Step icon={I.Minus} label={t('lineRow.decreaseA11y')} onPress={() => step(-1)} />}
      <Text style={styles.count}>{line.qty}</Text>
      {!fixed && <Step icon={I.Plus} label={t('lineRow.increaseA11y')} onPress={() => step(1)} />}
    </View>
  );
}

/**
 * The button is 42 square and `reach` adds 1 on each side, which makes 44. An icon has no text to
 * read out, hence the label.
 */
function Step({ icon: Icon, label, onPress }: { icon: IconComponent; label: string; onPress: () => void }) {
  const { textSub } = useThemeOnly();
  return (
    <Press
      label={label}
      onPress={onPress}
      reach={{ top: 1, bottom: 1, left: 1, right: 1 }}
      style={styles.step}
    >
      <Icon size={18} color={textSub} />
    </Press>
  );
}

const styles = StyleSheet.create({
  track: { height: 42, flexShrink: 0, flexDirection: 'row', alignItems: 'center', borderRadius: 12 },
  step: { width: 42, height: 42, alignItems: 'center', justifyContent: 'center' },
  count: { minWidth: 24, fontSize: 16, lineHeight: 20, fontWeight: '700', textAlign: 'center' },
});
