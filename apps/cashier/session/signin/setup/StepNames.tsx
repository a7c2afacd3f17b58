/*
 * Shows how far the setup has come, in one of two forms. On a narrow window, or where the caller
 * wants it short, there is a bar for each step and the current name, put together as one image
 * with one label. Otherwise each step is a button, and those that are done lead back through
 * `onStep`. `step` counts from 1 and the list from 0, which is why the comparisons shift by one.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { I } from '../../../kit/icons/I';
import { Press } from '../../../kit/Press';
import { SubText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';

const NAMES_FROM = 760;

/** How far one is: all steps by name where there is room, else bars and the name of the current one. */
export function StepNames(props: {
  /**
   * The names serve as React keys too, so no two may be alike.
   */
  steps: readonly string[];
  step: number;
  onStep?: (step: number) => void;
  /** Steps before it can't be opened again. */
  firstStep?: number;
  /**
   * Forces the bars at any width; left out, the width alone decides.
   */
  isShort?: boolean;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { steps, step, onStep, firstStep = 1 } = props;
  const isShort = useWindowDimensions().width < NAMES_FROM || props.isShort;
  // Step 3 takes its name from `steps[2]`. A step outside the list gives an empty name, not the
  // word "undefined".
  const progress = t('setupSteps.progressTpl', { n: step, total: steps.length, step: steps[step - 1] ?? '' });
  if (isShort) {
    return (
      <View role="img" aria-label={progress} style={styles.bars}>
        {steps.map((name, at) => (
          <View
            key={name}
            style={[styles.bar, { backgroundColor: at < step ? theme.text : theme.chipBorder }]}
          />
        ))}
        <SubText numberOfLines={1} style={styles.caption}>
          {steps[step - 1]}
        </SubText>
      </View>
    );
  }
  return (
    <View aria-label={progress} style={styles.names}>
      {steps.map((name, at) => {
        // At step 3, index 2 is current and 0 and 1 are done; later ones are neither and stay
        // disabled. A `firstStep` of 2 closes index 0 as well.
        const [isCurrent, isDone] = [at + 1 === step, at + 1 < step];
        return (
          <Press
            key={name}
            label={name}
            selected={isCurrent}
            disabled={!onStep || !isDone || at + 1 < firstStep}
            onPress={() => onStep?.(at + 1)}
            style={styles.name}
          >
            {isDone && <I.Check size={14} color={theme.tonesGreen.fg} />}
            <Text
              numberOfLines={1}
              style={[
                styles.label,
                { color: isCurrent ? theme.text : theme.textMuted },
                isCurrent && styles.now,
              ]}
            >
              {name}
            </Text>
          </Press>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  bars: { flexDirection: 'row', alignItems: 'center', gap: 6, minHeight: 24 },
  bar: { width: 22, height: 4, borderRadius: 2 },
  caption: { flexShrink: 1, marginLeft: 6, fontSize: 13, lineHeight: 18, fontWeight: '600' },
  names: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 18 },
  name: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 5 },
  label: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  now: { fontWeight: '700' },
});
