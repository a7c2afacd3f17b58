import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { fixedStyle } from '../fixedStyle';
import { I, type IconComponent } from '../icons/I';
import { Press } from '../Press';
import { Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';

/** One fewer, how many, one more. Without `onChange` the count stands alone, in the same place. */
export function CountStepper(props: {
  count: number;
  onChange?: (count: number) => void;
  min?: number;
  max?: number;
  /** There can only be fewer. */
  onlyLess?: boolean;
  /** Types the count instead. */
  onType?: () => void;
  /** As high as the main button beside it. */
  tall?: boolean;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { count, onChange, min = 0, max = Number.POSITIVE_INFINITY, onlyLess, tall } = props;
  const step = (icon: IconComponent, label: string, next: number) => (
    <Step
      icon={icon}
      label={label}
      off={next < min || next > max}
      tall={tall}
      onPress={() => onChange?.(next)}
    />
  );
  return (
    <View
      style={[
        styles.track,
        tall && styles.tall,
        onlyLess && styles.onlyLess,
        onChange && fixedStyle({ backgroundColor: theme.chip }),
      ]}
    >
      {onChange ? step(I.Minus, t('lineRow.decreaseA11y'), count - 1) : <View style={styles.step} />}
      {props.onType ? (
        <Press label={t('lineRow.typeA11yTpl', { n: count })} onPress={props.onType} style={styles.typed}>
          <Text style={styles.count}>{count}</Text>
        </Press>
      ) : (
        <Text style={[styles.count, !onChange && { color: theme.textMuted }]}>{count}</Text>
      )}
      {onChange && !onlyLess && step(I.Plus, t('lineRow.increaseA11y'), count + 1)}
    </View>
  );
}

function Step(props: {
  icon: IconComponent;
  label: string;
  off: boolean;
  tall?: boolean;
  onPress: () => void;
}) {
  const { textSub } = useThemeOnly();
  const { icon: Icon } = props;
  return (
    <Press
      label={props.label}
      disabled={props.off}
      onPress={props.onPress}
      reach={1}
      style={[styles.step, props.tall && styles.tallStep, props.off && styles.off]}
    >
      <Icon size={18} color={textSub} />
    </Press>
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
  step: { width: 42, height: 42, alignItems: 'center', justifyContent: 'center' },
  tallStep: { width: 52, height: 52 },
  off: { opacity: 0.35 },
  typed: { height: 42, justifyContent: 'center' },
  count: { minWidth: 24, fontSize: 16, lineHeight: 20, fontWeight: '700', textAlign: 'center' },
});
