/*
 * Lays out the form in which an account chooses its PIN and then repeats it. useCreatePin holds
 * the step, the digits and the submission, while this component turns them into one set of props
 * for the PIN column. That set goes into one of three frames: sideways, upright phone or tablet.
 * Where there is no way back, the phone frames offer signing out instead.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { useIsSideways } from '../../kit/phone/useIsSideways';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { TextLink } from '../signin/TextLink';
import { GateFrame, useGateLayout } from './GateFrame';
import { PIN_COLUMN_WIDTH, pinColumnMetrics } from './gateLayout';
import { PhoneGateFrame } from './PhoneGateFrame';
import { PinColumn, PinColumns } from './PinColumn';
import { isLowGate, pinKeyHeight, sidewaysPinKeyHeight } from './pinKeyHeight';
import { useCreatePin } from './useCreatePin';

export interface CreatePinProps {
  /** To the faces, where the business has more people. */
  onBack?: () => void;
  /**
   * The tablet frame always receives this; the phone frames show it only when onBack is absent.
   */
  onSignOut: () => void;
}

/** The account has no PIN yet, and makes one before it works at a till. */
export function CreatePinBody({ onBack, onSignOut }: CreatePinProps) {
  const t = useT();
  const theme = useThemeOnly();
  const isPhone = useIsPhone();
  const layout = useGateLayout();
  // Feeds the key height in both phone frames. The tablet passes none and leaves it to the column.
  const { height } = useWindowDimensions();
  const create = useCreatePin();
  const isSideways = useIsSideways();
  // The boxes are empty again: the largest word says that it isn't the same step.
  const title = t(create.step === 'confirm' ? 'createPin.confirm' : 'createPin.title');
  // Shared by all three frames, so a change here reaches each of them. The step picks the texts:
  // 'confirm' gives createPin.confirm as the title and createPin.confirmHint as the label. On a
  // phone the column has no title, since the frame's heading already carries it.
  const pin = {
    // The button stands apart from the zero.
    metrics: { ...pinColumnMetrics(layout.compact || isPhone, layout.tight), hintGap: 8 },
    title: isPhone ? undefined : t(`createPin.${create.step}`),
    label: t(`createPin.${create.step}Hint`),
    pin: create.pin,
    disabled: create.fixed,
    message: create.message,
    onDigit: create.press,
    // Backspace and clear take the same road as the digits, so the hook sees every key through one
    // function.
    onBackspace: () => create.press('back'),
    onClear: () => create.press('clear'),
    // Enter and the button run the same submit. Only the button is held back here by isReady and
    // busy.
    onEnter: () => void create.submit(),
    footer: (
      <PrimaryCta
        label={t('createPin.cta')}
        disabled={!create.isReady}
        busy={create.busy}
        onPress={() => void create.submit()}
      />
    ),
  };

  // Asked before isPhone, so a sideways screen gets the columns side by side even when it counts
  // as a phone as well.
  if (isSideways) {
    return (
      <PhoneGateFrame title={title} onBack={onBack}>
        <PinColumns {...pin} keyHeight={sidewaysPinKeyHeight(height)}>
          <SubText>{t('createPin.body')}</SubText>
        </PinColumns>
        {!onBack && <TextLink label={t('gate.signOut')} onPress={onSignOut} style={styles.out} />}
      </PhoneGateFrame>
    );
  }
  // On a low screen the shorter text leaves more of the height to the keys.
  if (isPhone) {
    return (
      <PhoneGateFrame
        title={title}
        lead={t(isLowGate(height) ? 'createPin.bodyShort' : 'createPin.body')}
        onBack={onBack}
      >
        <View style={styles.below}>
          <PinColumn {...pin} keyHeight={pinKeyHeight(height)} />
          {!onBack && <TextLink label={t('gate.signOut')} onPress={onSignOut} style={styles.out} />}
        </View>
      </PhoneGateFrame>
    );
  }
  // The heading at the left stays the same in both steps here; the step shows in the title of the
  // column.
  return (
    <GateFrame layout={layout} onSignOut={onSignOut}>
      <View style={styles.about}>
        <View style={[styles.icon, { backgroundColor: theme.brandTint }]}>
          <I.Lock size={26} color={theme.brandText} />
        </View>
        <Text role="heading" style={styles.title}>
          {t('createPin.title')}
        </Text>
        <SubText style={styles.lead}>{t('createPin.body')}</SubText>
        {onBack && <TextLink label={t('createPin.back')} onPress={onBack} />}
      </View>
      <View style={[styles.code, { borderColor: theme.surfaceBorder }, !layout.stacked && styles.beside]}>
        <PinColumn {...pin} />
      </View>
    </GateFrame>
  );
}

const styles = StyleSheet.create({
  about: { flex: 1, minWidth: 0, padding: 36, justifyContent: 'center' },
  icon: { width: 56, height: 56, borderRadius: 18, alignItems: 'center', justifyContent: 'center' },
  title: {
    marginTop: 20,
    fontFamily: 'PlusJakartaSans_800ExtraBold',
    fontSize: 28,
    lineHeight: 36,
    letterSpacing: -0.42,
  },
  lead: { marginTop: 8, marginBottom: 8, maxWidth: 440, fontSize: 16, lineHeight: 24 },
  code: { paddingHorizontal: 40 },
  beside: { width: PIN_COLUMN_WIDTH, borderLeftWidth: 1, justifyContent: 'center' },
  below: { marginTop: 'auto' },
  out: { alignSelf: 'center' },
});
