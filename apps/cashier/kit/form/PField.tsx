/*
 * Puts a line with the label, a translated mark for required fields and a hint above whatever
 * input is passed as children. `req` only shows the mark; checking the value is left to whoever
 * renders the field.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Text } from '../text/Text';
import { usePhoneTheme } from '../theme/phoneTheme';

/** An input of a phone's form with its label. */
export function PField(props: { label: string; hint?: string; req?: boolean; children: ReactNode }) {
  const pt = usePhoneTheme();
  const t = useT();
  return (
    <View style={styles.field}>
      <View style={styles.line}>
        <Text style={[styles.label, { color: pt.ink60, fontFamily: pt.fontDisplay }]}>{props.label}</Text>
        {props.req && (
          <Text style={[styles.required, { color: pt.dangerInk }]}>{t('common.requiredField')}</Text>
        )}
        {props.hint && (
          <Text numberOfLines={2} style={[styles.hint, { color: pt.ink30 }]}>
            {props.hint}
          </Text>
        )}
      </View>
      {props.children}
    </View>
  );
}

/**
 * The label keeps its full width and the hint takes the rest of the line, so a long hint wraps,
 * and is cut after two lines, without squeezing the label. Baseline alignment lets the 13 and 12
 * point texts sit on the same line.
 */
const styles = StyleSheet.create({
  field: { gap: 6 },
  line: { flexDirection: 'row', alignItems: 'baseline', gap: 8, paddingHorizontal: 2 },
  label: { flexShrink: 0, fontSize: 13, lineHeight: 18, fontWeight: '600' },
  required: { fontSize: 12, lineHeight: 16, fontWeight: '600' },
  hint: { flex: 1, fontSize: 12, lineHeight: 16, textAlign: 'right' },
});
