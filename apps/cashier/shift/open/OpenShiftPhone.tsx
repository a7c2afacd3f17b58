import { formatNumber } from '@meradin/domain/money/formatIDR';
import { type ReactNode, useState } from 'react';
import { type LayoutChangeEvent, ScrollView, StyleSheet, View } from 'react-native';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { AmountPad } from '../../kit/pad/AmountPad';
import { useIsSideways } from '../../kit/phone/useIsSideways';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { NoteRow } from '../NoteRow';
import { CountedElsewhere } from './CountedElsewhere';
import { FloatChips } from './FloatChips';
import { FloatField } from './FloatField';
import type { OpenShiftFormProps } from './OpenShiftCard';
import { canSubmitOpenFloat } from './openingFloat';
import { PriorShiftRecap } from './PriorShiftRecap';
import { openShiftKeyHeight, openShiftOverflows } from './phoneKeyHeight';
import { priorShiftLine } from './priorShift';
import { useFloatEntry } from './useFloatEntry';

/** The button, the distances between the parts, and those between the rows of the pad. */
const FIXED = 52 + 4 * 12 + 3 * 8;

const measure = (set: (height: number) => void) => (event: LayoutChangeEvent) =>
  set(Math.round(event.nativeEvent.layout.height));

/** The same form for one hand: amount, pad and button stay at the foot, the rest scrolls above them. */
export function OpenShiftPhone(props: OpenShiftFormProps) {
  const t = useT();
  const locale = langToLocale(useCurrentLang());
  const theme = useThemeOnly();
  const float = useFloatEntry();
  const isSideways = useIsSideways();
  const [height, setHeight] = useState(0);
  const [content, setContent] = useState(0);
  const [entry, setEntry] = useState(0);
  const { prior, busy } = props;
  const takesCash = props.cashMode === 'counted';
  const room = { height, rest: entry + FIXED };
  const open = () => canSubmitOpenFloat(float.amount, busy) && props.onOpen(float.amount);

  const about = (
    <View onLayout={measure(setContent)} style={styles.margins}>
      <Text role="heading" style={styles.title}>
        {t('openShift.title')}
      </Text>
      <Text style={[styles.lead, { color: theme.textMuted }]}>
        {t(takesCash ? 'openShift.lead' : 'openShift.leadCashless')}
      </Text>
      {prior && <PriorShiftRecap prior={priorShiftLine(prior, t, locale)} />}
      <CountedElsewhere {...props} />
    </View>
  );
  const amount = (
    <View onLayout={measure(setEntry)} style={styles.entry}>
      {props.error && (
        <View style={styles.margins}>
          <NoteRow tone={theme.tonesRose} icon={I.AlertTri} text={props.error} alert />
        </View>
      )}
      {takesCash && (
        <>
          <FloatChips prior={prior} chosen={float.amount} onPick={float.pick} disabled={busy} />
          <View style={styles.margins}>
            <FloatField label={t('openShift.float')} text={formatNumber(float.amount)} />
          </View>
        </>
      )}
    </View>
  );
  const foot = (
    <View style={[styles.margins, styles.foot]}>
      {takesCash && (
        <AmountPad
          onKey={float.onKey}
          restore={float.restore}
          keyHeight={openShiftKeyHeight(
            isSideways ? { height, rest: FIXED, content: 0 } : { ...room, content },
          )}
          disabled={busy}
          onEnter={open}
        />
      )}
      <PrimaryCta
        testID="open-shift"
        label={t('openShift.submit')}
        iconAfter={I.ArrowR}
        busy={busy}
        onPress={open}
      />
    </View>
  );

  if (isSideways && takesCash) {
    return (
      <View onLayout={measure(setHeight)} style={[styles.screen, styles.sideways]}>
        <ScrollView style={styles.screen}>
          {amount}
          {about}
        </ScrollView>
        <ScrollView style={styles.screen}>{foot}</ScrollView>
      </View>
    );
  }
  return (
    <View onLayout={measure(setHeight)} style={styles.screen}>
      <Column scrolls={takesCash && openShiftOverflows(room)}>
        <ScrollView style={styles.above}>{about}</ScrollView>
        {amount}
        {foot}
      </Column>
    </View>
  );
}

const Column = ({ scrolls, children }: { scrolls: boolean; children: ReactNode }) =>
  scrolls ? <ScrollView>{children}</ScrollView> : <View style={styles.screen}>{children}</View>;

const styles = StyleSheet.create({
  screen: { flex: 1 },
  sideways: { flexDirection: 'row' },
  above: { flexGrow: 1, flexShrink: 1, flexBasis: 0 },
  margins: { paddingHorizontal: 16 },
  title: {
    marginTop: 4,
    fontFamily: 'PlusJakartaSans_800ExtraBold',
    fontSize: 28,
    lineHeight: 36,
    letterSpacing: -0.42,
  },
  lead: { marginTop: 4, fontSize: 15, lineHeight: 20 },
  entry: { gap: 12, paddingTop: 12 },
  foot: { gap: 12, paddingVertical: 12 },
});
