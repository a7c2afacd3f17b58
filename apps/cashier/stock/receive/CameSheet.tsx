import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import type { IconComponent } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { SubText, Text } from '../../kit/text/Text';
import { stockText } from '../stockTexts';

/** Asks whoever takes goods in whether they are those that somebody knows of already. */
export function CameSheet(props: {
  icon: IconComponent;
  title: string;
  subtitle?: string;
  hint: string;
  yes: string;
  lines: readonly { id: string; name: string; quantity: number; unit: string | undefined }[];
  /** Null: they want to look again. */
  onAnswer: (isThat: boolean | null) => void;
  /** Above the goods. */
  children?: ReactNode;
}) {
  const t = useT();
  const { onAnswer } = props;
  return (
    <ButtonSheet
      icon={props.icon}
      title={props.title}
      titleLines={2}
      subtitle={props.subtitle}
      width={480}
      onClose={() => onAnswer(null)}
      beside={
        <GhostButton onPress={() => onAnswer(false)} style={styles.half}>
          {t('order.cameNo')}
        </GhostButton>
      }
      label={props.yes}
      onPress={() => onAnswer(true)}
    >
      {props.children}
      <SubText style={styles.hint}>{props.hint}</SubText>
      {props.lines.map(({ id, name, quantity, unit }) => (
        <View key={id} style={styles.row}>
          <Text numberOfLines={2} style={styles.name}>
            {name}
          </Text>
          <Text style={styles.figure}>{stockText(t, quantity, unit === 'pcs' ? undefined : unit)}</Text>
        </View>
      ))}
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  half: { flex: 1 },
  hint: { fontSize: 14, lineHeight: 20 },
  row: { minHeight: 40, flexDirection: 'row', alignItems: 'center', gap: 12 },
  name: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  figure: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
