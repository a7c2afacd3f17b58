import { type ReactNode, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { focusedField } from '../../kit/keyboard/focusedField';
import { KeyboardScrollView } from '../../kit/keyboard/KeyboardScrollView';
import { useIsCramped } from '../../kit/keyboard/useIsCramped';
import { ModalCloseButton } from '../../kit/modal/ModalCloseButton';
import { PadScrollView } from '../../kit/pad/PadScrollView';
import { SHORT_PHONE } from '../../kit/phone/gridLayout';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { type CloseSize, LEAST_LIST_HEIGHT } from './closeSize';

/** On lower phones the keys come first, whatever the list begins with. */
const ROOM_FOR_MORE = 600;

/** One step of the close: the tray with its list, the paper with what is being done, and the buttons. */
export function CloseColumns(props: {
  size: CloseSize;
  title: string;
  /** It takes the place of another step, whose title was there before. */
  isNext?: boolean;
  subtitle: string;
  onClose?: (() => void) | undefined;
  tray: ReactNode;
  /** Of the list in it, so that it follows what is chosen. */
  scrollProps?: object;
  /** Below the tray's list, always in sight. */
  trayFoot?: ReactNode;
  /** The list begins with something else than its question, which has to be seen, too. */
  isLong?: boolean;
  /** Beside the close button. */
  top?: ReactNode;
  /** Scrolls together with the tray on a phone. */
  intro?: ReactNode;
  paper?: ReactNode;
  foot: ReactNode;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { size } = props;
  const isShort = size.isPhone && size.height < SHORT_PHONE;
  const [isWriting, setWriting] = useState(false);
  const [listHeight, setListHeight] = useState(Number.POSITIVE_INFINITY);
  const isCramped = useIsCramped();
  const titles = (
    <View style={styles.titles}>
      <Text role="heading" aria-live={props.isNext ? 'polite' : 'off'} style={styles.title}>
        {props.title}
      </Text>
      <MutedText
        numberOfLines={isShort ? 1 : undefined}
        adjustsFontSizeToFit={isShort}
        style={styles.subtitle}
      >
        {props.subtitle}
      </MutedText>
    </View>
  );
  const close = props.onClose && (
    <ModalCloseButton
      accessibilityLabel={t('common.close')}
      onPress={props.onClose}
      style={size.isSideways ? styles.lowClose : styles.close}
    />
  );

  if (size.isPhone) {
    const isHigher = !isShort || (props.isLong && size.height > ROOM_FOR_MORE);
    const least = LEAST_LIST_HEIGHT[isHigher ? 'roomy' : props.top ? 'belowTop' : 'headed'];
    // A single row leaves the rest to the keys.
    const minHeight = Math.min(least, listHeight);
    return (
      <View style={styles.fill}>
        {!isCramped && (
          <View style={[styles.phoneHead, isShort && styles.shortHead]}>
            {titles}
            {close}
          </View>
        )}
        {!isCramped && props.top && (
          <View style={[styles.phoneTop, isShort && styles.shortTop]}>{props.top}</View>
        )}
        <KeyboardScrollView
          style={[styles.fill, { minHeight, backgroundColor: theme.frameBg }]}
          {...props.scrollProps}
        >
          <View
            onLayout={({ nativeEvent }) => setListHeight(Math.ceil(nativeEvent.layout.height))}
            style={[styles.phoneList, isShort && styles.shortList]}
          >
            {props.intro && (
              <View style={[styles.intro, { backgroundColor: theme.modalSurface }]}>{props.intro}</View>
            )}
            {props.tray}
            <View onFocus={() => setWriting(focusedField() !== null)} onBlur={() => setWriting(false)}>
              {props.trayFoot}
            </View>
          </View>
        </KeyboardScrollView>
        {/* Beside the phone's keyboard there is no room for a pad. */}
        {props.paper && !isWriting && !isCramped && (
          <PadScrollView style={styles.phonePad} contentContainerStyle={styles.phonePaper}>
            {props.paper}
          </PadScrollView>
        )}
        <View style={[styles.phoneFoot, isShort && styles.shortFoot]}>{props.foot}</View>
      </View>
    );
  }
  return (
    <View style={styles.columns}>
      <View
        style={[
          styles.tray,
          size.isSideways && styles.lowTray,
          { width: size.trayWidth, backgroundColor: theme.frameBg },
        ]}
      >
        {size.isSideways ? (
          // Above the paper it would take a row of keys.
          <View style={styles.lowHead}>
            {close}
            {props.top ?? titles}
          </View>
        ) : (
          titles
        )}
        <ScrollView
          style={styles.fill}
          contentContainerStyle={styles.trayList}
          keyboardShouldPersistTaps="handled"
          {...props.scrollProps}
        >
          {props.tray}
          {size.isSideways && props.trayFoot}
        </ScrollView>
        {!size.isSideways && props.trayFoot}
      </View>
      <View style={[styles.paper, size.isSideways && styles.lowPaper]}>
        {!size.isSideways && (
          <View style={styles.bar}>
            <View style={styles.fill}>{props.top}</View>
            {close}
          </View>
        )}
        <PadScrollView
          style={styles.fill}
          contentContainerStyle={size.isSideways ? undefined : styles.content}
        >
          {props.intro}
          {props.paper}
        </PadScrollView>
        <View style={[styles.foot, size.isSideways && styles.lowFoot]}>{props.foot}</View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1, minHeight: 0 },
  columns: { flex: 1, flexDirection: 'row' },
  tray: { paddingHorizontal: 16, paddingTop: 24, paddingBottom: 16, gap: 12 },
  lowTray: { paddingTop: 10, paddingBottom: 8, gap: 6 },
  lowPaper: { paddingHorizontal: 16, paddingTop: 10, paddingBottom: 8 },
  lowFoot: { paddingTop: 8 },
  // It makes room for the list, and its keys for all the rest.
  phonePad: { flexGrow: 0, flexShrink: 1 },
  trayList: { flexGrow: 1, gap: 6 },
  titles: { flexShrink: 1, paddingHorizontal: 8, gap: 2 },
  title: { fontSize: 20, lineHeight: 26, fontWeight: '700' },
  subtitle: { fontSize: 14, lineHeight: 19 },
  paper: { flex: 1, minWidth: 0, paddingHorizontal: 24, paddingTop: 20, paddingBottom: 20 },
  bar: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12 },
  // The drawing, not its touch area, meets the margin.
  close: { marginLeft: 'auto', marginRight: -12 },
  lowHead: { flexDirection: 'row' },
  lowClose: { marginTop: -6, marginLeft: -8, marginRight: -8 },
  content: { flexGrow: 1, paddingTop: 12 },
  foot: { flexDirection: 'row', gap: 8, paddingTop: 16 },
  phoneHead: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    paddingTop: 14,
    paddingBottom: 10,
    paddingLeft: 8,
    paddingRight: 20,
  },
  shortHead: { alignItems: 'center', paddingTop: 6, paddingBottom: 2 },
  phoneTop: { paddingHorizontal: 16, paddingBottom: 10 },
  phoneList: { padding: 12, gap: 6 },
  shortList: { paddingTop: 4 },
  shortTop: { paddingBottom: 6 },
  shortFoot: { paddingTop: 8, paddingBottom: 8 },
  // From edge to edge, above the tray.
  intro: {
    marginTop: -12,
    marginHorizontal: -12,
    marginBottom: 6,
    paddingHorizontal: 16,
    paddingVertical: 8,
  },
  phonePaper: { paddingHorizontal: 16, paddingTop: 10 },
  phoneFoot: { flexDirection: 'row', gap: 8, paddingHorizontal: 16, paddingTop: 10, paddingBottom: 12 },
});
