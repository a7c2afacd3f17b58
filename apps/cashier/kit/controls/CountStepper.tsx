import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Box } from '../Box';
import { fixedStyle } from '../fixedStyle';
import { I, type IconComponent } from '../icons/I';
import { padTextOf } from '../pad/padValue';
import { RowPress } from '../RowPress';
import { Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';
import { TypedCount } from './TypedCount';

/**
 * One fewer, how many, one more; the number in the middle can be typed. Without `onChange` the count stands alone, in the
 * same place.
 */
export function CountStepper(props: {
  count: number;
  onChange?: (count: number) => void;
  min?: number;
  max?: number;
  /** There can only be fewer. */
  onlyLess?: boolean;
  /** Types the count by a sheet of its own. */
  onType?: () => void;
  /** What is counted, above the pad. */
  label?: string;
  /** Whose count it is, where one stands below the other. */
  hint?: string;
  /** Of what is sold by weight or length. */
  decimals?: number;
  /** As high as the main button beside it. */
  tall?: boolean;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { count, onChange, min = 0, max = Number.POSITIVE_INFINITY, onlyLess, tall, hint } = props;
  const { decimals = 0 } = props;
  const shown = padTextOf(count);
  const typed = (onPress: () => void) => (
    <RowPress
      label={t('lineRow.typeA11yTpl', { n: shown })}
      hint={hint}
      onPress={onPress}
      style={styles.typed}
    >
      <Text style={styles.count}>{shown}</Text>
    </RowPress>
  );
  const step = (icon: IconComponent, label: string, next: number) => (
    <Step
      icon={icon}
      label={label}
      hint={hint}
      off={next < min || next > max}
      tall={tall}
      onPress={() => onChange?.(next)}
    />
  );
  return (
    <Box
      style={[
        styles.track,
        tall && styles.tall,
        onlyLess && styles.onlyLess,
        onChange && fixedStyle({ backgroundColor: theme.chip }),
      ]}
    >
      {onChange ? step(I.Minus, t('lineRow.decreaseA11y'), count - 1) : <Box style={styles.step} />}
      {props.onType ? (
        typed(props.onType)
      ) : onChange && !onlyLess && max - min > FEW ? (
        <TypedCount {...{ count, min, max, decimals, onChange }} label={props.label}>
          {typed}
        </TypedCount>
      ) : (
        <Text style={[styles.count, !onChange && fixedStyle({ color: theme.textMuted })]}>{shown}</Text>
      )}
      {onChange && !onlyLess && step(I.Plus, t('lineRow.increaseA11y'), count + 1)}
    </Box>
  );
}

/** So many taps are no trouble. */
const FEW = 5;

function Step(props: {
  icon: IconComponent;
  label: string;
  hint: string | undefined;
  off: boolean;
  tall?: boolean;
  onPress: () => void;
}) {
  const { textSub } = useThemeOnly();
  const { icon: Icon } = props;
  return (
    <RowPress
      label={props.label}
      hint={props.hint}
      disabled={props.off}
      onPress={props.onPress}
      style={[styles.step, props.tall && styles.tallStep, props.off && styles.off]}
    >
      <Icon size={18} color={textSub} />
    </RowPress>
  );
}

const styles = StyleSheet.create({
  track: {
    height: 42,
    flexShrink: 0,
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: 12,
  },
  tall: { height: 52, borderRadius: 14 },
  onlyLess: { paddingRight: 10 },
  // Fingers need a little more than the track has.
  step: { width: 44, height: 44, margin: -1, alignItems: 'center', justifyContent: 'center' },
  tallStep: { width: 54, height: 54 },
  off: { opacity: 0.35 },
  // The steps beside it reach over its edges.
  typed: { minWidth: 28, height: 42, alignItems: 'center', justifyContent: 'center' },
  count: { minWidth: 24, fontSize: 16, lineHeight: 20, fontWeight: '700', textAlign: 'center' },
});
