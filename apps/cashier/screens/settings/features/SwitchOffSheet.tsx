/*
 * Shows in a sheet what customers still have at an outlet before a feature goes off there, and
 * passes the decision on. The count and the sums come ready in `open`; the sheet keeps no state
 * and switches nothing itself. It is drawn as open for as long as it is mounted, so the parent has
 * to remove it after `onKeep` or `onOff`.
 */
import type { OpenInModule } from '@meradin/wire/outlet/openInModule';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { fmtIDR } from '../../../kit/format/money';
import { I } from '../../../kit/icons/I';
import { ModalSheet } from '../../../kit/modal/ModalSheet';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';

/** What customers have left or paid, before the feature for it goes off. To leave it on is the easy answer. */
export function SwitchOffSheet(props: {
  name: string;
  outletName: string;
  open: OpenInModule;
  /** Says what is counted, such as open drop-offs. */
  countLabel: string;
  /**
   * Runs also when the sheet is dismissed, so closing it counts as leaving the feature on.
   */
  onKeep: () => void;
  onOff: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { count, unpaid_minor: unpaid, held_minor: held } = props.open;
  // The count is shown even at 0, the sums only above it: count 1, unpaid 52800 and held 0 give
  // two figures. The label is also the React key below, so the labels must differ from each other.
  const figures = [
    { label: props.countLabel, value: String(count) },
    ...(unpaid > 0 ? [{ label: t('fitur.off.unpaid'), value: fmtIDR(unpaid) }] : []),
    ...(held > 0 ? [{ label: t('fitur.off.held'), value: fmtIDR(held) }] : []),
  ];
  return (
    <ModalSheet
      open
      onClose={props.onKeep}
      icon={I.AlertTri}
      title={t('fitur.off.titleTpl', { name: props.name })}
      subtitle={props.outletName}
      width={560}
      footer={
        <>
          <GhostButton tone="danger" onPress={props.onOff} style={styles.button}>
            {t('fitur.off.confirm')}
          </GhostButton>
          <PrimaryCta label={t('fitur.off.keep')} onPress={props.onKeep} style={styles.button} />
        </>
      }
    >
      <View style={styles.content}>
        <View style={styles.figures}>
          {figures.map(({ label, value }) => (
            <View key={label} style={[styles.figure, { backgroundColor: theme.chip }]}>
              <Text numberOfLines={1} style={styles.value}>
                {value}
              </Text>
              <Text style={[styles.label, { color: theme.textSub }]}>{label}</Text>
            </View>
          ))}
        </View>
        <Text style={[styles.words, { color: theme.textSub }]}>{t('fitur.off.goesOn')}</Text>
      </View>
    </ModalSheet>
  );
}

/**
 * Figures share the width and wrap when it runs out: three side by side need 3 × 130 and two gaps
 * of 8, which is 406.
 */
const styles = StyleSheet.create({
  button: { flex: 1 },
  content: { gap: 16 },
  figures: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  figure: { flexGrow: 1, flexBasis: 130, borderRadius: 16, padding: 14, gap: 2 },
  value: { fontSize: 20, lineHeight: 26, fontWeight: '700', fontVariant: ['tabular-nums'] },
  label: { fontSize: 13, lineHeight: 18 },
  words: { fontSize: 15, lineHeight: 22 },
});
