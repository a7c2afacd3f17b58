/*
 * Draws the large button at the foot of a card. Its colours follow the allergy flag, its glyph
 * follows the connection first, and the caller decides separately whether it can be pressed.
 */
import { StyleSheet } from 'react-native';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { KText } from '../../kit/text/KText';
import { useKitchenTokens } from '../../kit/theme/kitchenTokens';

/** Says that the dishes are done: the one thing that is pressed all day. */
export function SiapButton(props: {
  label: string;
  /**
   * Kept apart from `label`, which the card replaces with a notice while offline; this one goes on
   * naming the action and the round.
   */
  accessibilityLabel: string;
  /** Somebody has an allergy: look once more. */
  allergy: boolean;
  /**
   * Not derived from `offline`, because the card also locks the button while a move is on its way.
   */
  disabled: boolean;
  offline: boolean;
  onPress: () => void;
}) {
  const tokens = useKitchenTokens();
  const { fg, bg } = props.allergy ? tokens.siapStrong : tokens.siap;
  // Being offline wins over the allergy sign, yet the strong colours remain, so an allergic round
  // is still recognisable.
  const Glyph = props.offline ? I.WifiOff : props.allergy ? I.AlertTri : I.Check;
  return (
    <Press
      label={props.accessibilityLabel}
      disabled={props.disabled}
      onPress={props.onPress}
      style={[
        styles.button,
        { backgroundColor: bg, borderColor: props.allergy ? bg : tokens.siap.border },
        props.disabled && styles.off,
      ]}
    >
      <Glyph size={20} color={fg} strokeWidth={2.4} />
      <KText numberOfLines={1} style={[styles.label, { color: fg }]}>
        {props.label}
      </KText>
    </Press>
  );
}

const styles = StyleSheet.create({
  button: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 9,
    borderRadius: 14,
    borderWidth: 1.5,
    paddingHorizontal: 12,
  },
  off: { opacity: 0.6 },
  label: { fontSize: 19, lineHeight: 24, fontWeight: '700' },
});
