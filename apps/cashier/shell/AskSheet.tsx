import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { Tick } from '../kit/controls/Tick';
import type { IconComponent } from '../kit/icons/I';
import { useAttempt } from '../kit/load/useAttempt';
import { ButtonSheet } from '../kit/modal/ButtonSheet';
import { Press } from '../kit/Press';
import { Note } from '../kit/settings/Note';
import { SubText, Text } from '../kit/text/Text';

/** Says what follows before something is done that can't be taken back. */
export function AskSheet(props: {
  title: string;
  subtitle?: string;
  icon: IconComponent;
  /** What becomes of it, a paragraph each. */
  lines: readonly string[];
  /** The words of the button that does it. */
  yes: string;
  tone?: 'brand' | 'danger';
  /** Has to be ticked first, where a press alone would be too quick. */
  agree?: string | undefined;
  onClose: () => void;
  /** Rejects when it wasn't done. */
  onConfirm: () => Promise<unknown>;
  children?: ReactNode;
}) {
  const t = useT();
  const { busy, problem, attempt } = useAttempt();
  const [isAgreed, setAgreed] = useState(false);
  const { tone = 'danger' } = props;
  return (
    <ButtonSheet
      busy={busy}
      onClose={props.onClose}
      title={props.title}
      titleLines={2}
      subtitle={props.subtitle}
      icon={props.icon}
      width={480}
      beside={
        <GhostButton disabled={busy} onPress={props.onClose} style={styles.half}>
          {t('common.cancel')}
        </GhostButton>
      }
      tone={tone}
      label={props.yes}
      disabled={props.agree !== undefined && !isAgreed}
      onPress={() => void attempt(props.onConfirm)}
    >
      <View style={styles.texts}>
        {props.lines.map((line) => (
          <SubText key={line} style={styles.body}>
            {line}
          </SubText>
        ))}
        {props.children}
        {props.agree !== undefined && (
          <Press
            role="checkbox"
            checked={isAgreed}
            label={props.agree}
            disabled={busy}
            onPress={() => setAgreed(!isAgreed)}
            style={styles.agree}
          >
            <Tick isOn={isAgreed} />
            <Text style={styles.agreeText}>{props.agree}</Text>
          </Press>
        )}
        {problem && <Note tone="danger">{problem}</Note>}
      </View>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  half: { flex: 1 },
  texts: { gap: 10 },
  body: { fontSize: 15, lineHeight: 22 },
  agree: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 12 },
  agreeText: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
});
