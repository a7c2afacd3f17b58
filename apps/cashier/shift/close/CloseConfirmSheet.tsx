import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { ConfirmRow } from './closeConfirmRows';

interface ConfirmProps {
  rows: readonly ConfirmRow[];
  /** What explains the difference, where that is known: whoever counts blind sees it here first. */
  mend: { text: string; accept: () => void } | null;
  onBack: () => void;
  onConfirm: () => void;
}

/** The last word before a shift ends. */
export const CloseConfirmSheet = ({ open, ...props }: ConfirmProps & { open: boolean }) =>
  // Other figures are another question, which can be confirmed again.
  open ? <Confirm key={props.rows.map(({ text }) => text).join('\n')} {...props} /> : null;

function Confirm({ rows, mend, onBack, onConfirm }: ConfirmProps) {
  const t = useT();
  const theme = useThemeOnly();
  // Two taps may come before anything is drawn anew.
  const [once] = useState(() => ({ isDone: false }));
  const [isConfirmed, setConfirmed] = useState(false);
  const tones = {
    ok: theme.tonesGreen,
    short: theme.tonesRose,
    over: theme.tonesGold,
    muted: theme.tonesSteel,
  };
  const confirm = () => {
    if (once.isDone) return;
    once.isDone = true;
    setConfirmed(true);
    onConfirm();
  };
  return (
    <ButtonSheet
      onClose={onBack}
      title={t('closeShift.confirm.title')}
      icon={I.Lock}
      iconTone="gold"
      width={520}
      beside={<GhostButton onPress={onBack}>{t('closeShift.confirm.back')}</GhostButton>}
      testID="confirm-close"
      label={t('closeShift.confirm.go')}
      disabled={isConfirmed}
      onPress={confirm}
    >
      <View style={styles.body}>
        <SubText style={styles.text}>{t('closeShift.confirm.body')}</SubText>
        {rows.map(({ id, tone, text }) => (
          <View key={id} style={[styles.row, { backgroundColor: tones[tone].bg }]}>
            <Text style={[styles.text, tone !== 'muted' && styles.bold, { color: tones[tone].fg }]}>
              {text}
            </Text>
          </View>
        ))}
        {mend && <GhostButton onPress={mend.accept}>{mend.text}</GhostButton>}
      </View>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  body: { gap: 10 },
  row: { borderRadius: 14, paddingHorizontal: 14, paddingVertical: 12 },
  text: { fontSize: 15, lineHeight: 21 },
  bold: { fontWeight: '700' },
});
