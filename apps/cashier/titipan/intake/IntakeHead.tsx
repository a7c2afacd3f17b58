/*
 * Draws the head of the intake form: the nota number at the left and the tools for the whole order
 * at the right. The number comes from the drop-off and its prefix from the settings; what the
 * tools do is up to the caller, except that clearing gives the number back first.
 */
import { formatNota, shortNota } from '@meradin/domain/titipan/notaNumber';
import { StyleSheet, View } from 'react-native';
import { giveNotaBack } from '../../api/titipan/notaNumbers';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { Intake } from './useIntake';

/** The number of the ticket, and what can be done with all of it. */
export function IntakeHead(props: {
  intake: Intake;
  onNotes: () => void;
  onHold: () => void;
  onClear: () => void;
  onClose?: (() => void) | undefined;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { dropOff, settings, scope, hasLines } = props.intake;
  const { nota: drawn } = dropOff;
  // The prefix falls back to LDY while there are no settings or they name none. Until a number is
  // drawn `nota` is empty, and a dash holds its place.
  const nota = drawn && formatNota(settings?.nota_prefix ?? 'LDY', drawn.letter, drawn.seq);
  // Only clearing returns the number; holding and closing go straight to the caller. With no
  // number drawn or no `scope`, there is nothing to return and the order is just cleared.
  const clear = () => {
    if (drawn && scope) giveNotaBack(scope, drawn);
    props.onClear();
  };
  // Notes can be written before anything is on the order, while holding and clearing need lines.
  // The cross is there only if the caller passes `onClose`.
  return (
    <View style={styles.head}>
      <View style={styles.nota}>
        <SubText style={styles.kicker}>{t('titipanForm.nota')}</SubText>
        <Text role="heading" style={styles.no}>
          {nota ? shortNota(nota) : '–'}
        </Text>
      </View>
      <Press onPress={props.onNotes} testID="intake-notes" style={[styles.tool, styles.notes]}>
        <I.Pencil size={18} color={dropOff.notes ? theme.brand : theme.textSub} />
        <SubText numberOfLines={1} style={styles.toolLabel}>
          {t('titipanForm.notes')}
        </SubText>
      </Press>
      {hasLines && (
        <Press label={t('order.park')} onPress={props.onHold} testID="intake-hold" style={styles.tool}>
          <I.Hold color={theme.textSub} />
        </Press>
      )}
      {hasLines && (
        <Press label={t('order.clear')} onPress={clear} style={styles.tool}>
          <I.Trash color={theme.textSub} />
        </Press>
      )}
      {props.onClose && (
        <Press label={t('common.close')} onPress={props.onClose} style={styles.tool}>
          <I.X color={theme.textSub} />
        </Press>
      )}
    </View>
  );
}

/**
 * The tools are at least 44 square, to be hit with a finger.
 */
const styles = StyleSheet.create({
  head: { height: 60, flexShrink: 0, flexDirection: 'row', alignItems: 'center', gap: 4 },
  nota: { flexGrow: 1, flexShrink: 0 },
  kicker: { fontSize: 12, lineHeight: 16, fontWeight: '600' },
  no: { fontSize: 22, lineHeight: 28, fontWeight: '700', fontVariant: ['tabular-nums'] },
  tool: {
    minWidth: 44,
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
  },
  // With large letters on a small phone the word is cut, and not the number.
  notes: { flexShrink: 1 },
  toolLabel: { flexShrink: 1, fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
