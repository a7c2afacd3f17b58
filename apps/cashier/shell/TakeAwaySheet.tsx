import type { WhoCountsOnIt } from '@meradin/wire/outlet/openInModule';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { fmtIDR } from '../kit/format/money';
import { I } from '../kit/icons/I';
import { ButtonSheet } from '../kit/modal/ButtonSheet';
import { SubText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';

export interface TakeAwayWords {
  title: string;
  subtitle?: string;
  /** Says what is counted, such as open drop-offs. */
  counted: string;
  /** What customers have there, if that isn't money paid ahead. */
  held?: string;
  /** What becomes of it. */
  body: string;
  yes: string;
  no: string;
}

/** What customers have left, booked or paid, before it is taken away. To leave it is the easy answer. */
export function TakeAwaySheet(props: {
  words: TakeAwayWords;
  found: WhoCountsOnIt;
  onKeep: () => void;
  onTakeAway: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { words, found } = props;
  const { count, unpaid_minor: unpaid, held_minor: held, names = [] } = found;
  const figures = [
    { label: words.counted, value: String(count) },
    ...(unpaid > 0 ? [{ label: t('fitur.off.unpaid'), value: fmtIDR(unpaid) }] : []),
    ...(held > 0 ? [{ label: words.held ?? t('fitur.off.held'), value: fmtIDR(held) }] : []),
  ];
  return (
    <ButtonSheet
      onClose={props.onKeep}
      icon={I.AlertTri}
      title={words.title}
      titleLines={2}
      subtitle={words.subtitle}
      width={560}
      beside={
        <GhostButton tone="danger" onPress={props.onTakeAway} style={styles.button}>
          {words.yes}
        </GhostButton>
      }
      label={words.no}
      onPress={props.onKeep}
    >
      <View style={styles.content}>
        <View style={styles.figures}>
          {figures.map(({ label, value }) => (
            <View key={label} style={[styles.figure, { backgroundColor: theme.chip }]}>
              <Text numberOfLines={1} style={styles.value}>
                {value}
              </Text>
              <SubText style={styles.label}>{label}</SubText>
            </View>
          ))}
        </View>
        {names.length > 0 && <Text style={styles.names}>{names.join(', ')}</Text>}
        <SubText style={styles.words}>{words.body}</SubText>
      </View>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  button: { flex: 1 },
  content: { gap: 16 },
  figures: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  figure: { flexGrow: 1, flexBasis: 130, borderRadius: 16, padding: 14, gap: 2 },
  value: { fontSize: 20, lineHeight: 26, fontWeight: '700', fontVariant: ['tabular-nums'] },
  label: { fontSize: 13, lineHeight: 18 },
  names: { fontSize: 15, lineHeight: 22, fontWeight: '600' },
  words: { fontSize: 15, lineHeight: 22 },
});
