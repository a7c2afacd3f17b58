/*
 * Shows a gate card with one way on, the button at its foot, which calls onOpenNewShift. The panel
 * keeps no state and opens no shift itself, so the caller must both start the new one and take the
 * panel away.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { I } from '../kit/icons/I';
import { useThemeOnly } from '../kit/theme/useTheme';
import { GateCard } from './GateCard';
import { NoteRow } from './NoteRow';

/** The server has closed the shift while this till still held orders. */
export function AutoClosedShiftPanel({ onOpenNewShift }: { onOpenNewShift: () => void }) {
  const t = useT();
  const { tonesSteel } = useThemeOnly();
  return (
    <GateCard
      testID="auto-closed-shift"
      title={t('shiftGate.autoClosed.title')}
      lead={t('shiftGate.autoClosed.body')}
      foot={<PrimaryCta label={t('shiftGate.autoClosed.cta')} onPress={onOpenNewShift} />}
    >
      <View style={styles.note}>
        <NoteRow tone={tonesSteel} icon={I.Lock} text={t('shiftGate.autoClosed.cartSafe')} />
      </View>
    </GateCard>
  );
}

/**
 * GateTitle leaves no space below its lead, so the note brings its own.
 */
const styles = StyleSheet.create({ note: { marginTop: 20 } });
