/*
 * Gives the attendance office its shape: a bar with tabs, a row of outlets, the scrolling page and
 * a place for the open pane. It keeps no state of its own; the caller passes in the tab and the
 * pane and hears of presses through callbacks. The window's width and the kind of device decide
 * whether the pane goes beside the list, into a modal sheet or onto a phone page. The caller asks
 * the same `useHasSide`, so both agree on whether a question may open by itself.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { type ReactNode, useEffect } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { FilterChip } from '../../kit/controls/FilterChip';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Press } from '../../kit/Press';
import { detailPaneWidthFor } from '../../kit/phone/gridLayout';
import { PhonePage } from '../../kit/phone/PhonePage';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { setSubPage } from '../../kit/settings/subPage';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { chooseSettingsPanel } from '../../shell/settingsPanel';
import { InTopBar, useHasLongBar } from '../../shell/tablet/InTopBar';

export type OfficeTab = 'today' | 'review' | 'people' | 'rules';

/**
 * Outside the component, so it stays the same function and the effect below needn't list it.
 */
const leave = () => chooseSettingsPanel('');
/**
 * Compared with the width of the whole window, not with the room left for the page.
 */
const SIDE_FROM = 1000;

/** Whether what is open has a place beside the list. */
export function useHasSide() {
  const { width } = useWindowDimensions();
  const isPhone = useIsPhone();
  // A phone gets no place at the side, even if its window reaches the width.
  return width >= SIDE_FROM && !isPhone;
}

/** The page of a tab, and the person or question that is open: beside it, over it, or on a page of its own. */
export function OfficeFrame(props: {
  outletId: string;
  outlets: readonly Outlet[];
  onOutlet: (id: string) => void;
  tabs: readonly { id: OfficeTab; label: string; count?: number }[];
  tab: OfficeTab;
  onTab: (tab: OfficeTab) => void;
  /**
   * Governs the place beside the list alone; the sheet and the phone page go by `isAsked`.
   */
  isSideShown: boolean;
  side: ReactNode;
  /**
   * Heads the sheet or the phone page; beside the list the pane stands without it.
   */
  sideTitle: string;
  /** Somebody has opened it; what opens by itself covers nothing. */
  isAsked: boolean;
  onClose: () => void;
  children: ReactNode;
}) {
  const { outlets, side, sideTitle, onClose } = props;
  const t = useT();
  const theme = useThemeOnly();
  const isPhone = useIsPhone();
  // The height sizes the content of the modal sheet: 78 percent of it, so 624 in a window of 800.
  const { width, height } = useWindowDimensions();
  const hasSide = useHasSide();
  // Inside the long bar the head gives up its own padding, and the outlet chips get space above
  // them.
  const isInBar = useHasLongBar() && !isPhone;
  const title = t('hr.office.title');
  // Tells the shell which title to show and where back leads, and clears that on leaving. A
  // changed title clears and sets it again.
  useEffect(() => {
    setSubPage({ view: 'pengaturan', title, onBack: leave });
    return () => setSubPage(null);
  }, [title]);
  // Falsy while there is a place at the side. When the window grows past the limit, an open pane
  // moves from the sheet to the side and is mounted afresh there, without the state it held.
  const sheet = !hasSide && props.isAsked && side;
  // The sheet or phone page is rendered even when closed and goes by `open`. The place at the side
  // also stays while nothing is open, so the list keeps its width.
  return (
    <View style={styles.stage}>
      <View style={styles.main}>
        <InTopBar isLong>
          <View style={[styles.head, isPhone && styles.phoneHead, isInBar && styles.inBar]}>
            {!isPhone && (
              <>
                <Press label={t('common.back')} onPress={leave} style={styles.back}>
                  <I.ArrowL />
                </Press>
                <Text role="heading" style={styles.title}>
                  {title}
                </Text>
              </>
            )}
            <ScrollView horizontal showsHorizontalScrollIndicator={false} style={styles.tabs}>
              <SegmentedTabs segments={props.tabs} value={props.tab} onChange={props.onTab} />
            </ScrollView>
          </View>
        </InTopBar>
        {outlets.length > 1 && (
          <View style={isInBar && styles.belowBar}>
            <ChipRow inset={16}>
              {outlets.map(({ id, name }) => (
                <FilterChip
                  key={id}
                  label={name}
                  active={id === props.outletId}
                  onPress={() => props.onOutlet(id)}
                />
              ))}
            </ChipRow>
          </View>
        )}
        <ScrollView contentContainerStyle={styles.list}>{props.children}</ScrollView>
      </View>
      {hasSide && props.isSideShown && (
        <View
          style={[
            styles.side,
            { width: Math.min(480, detailPaneWidthFor(width)), backgroundColor: theme.surface },
          ]}
        >
          {side}
        </View>
      )}
      {isPhone ? (
        <PhonePage open={Boolean(sheet)} title={sideTitle} onClose={onClose}>
          {sheet}
        </PhonePage>
      ) : (
        <ModalSheet
          open={Boolean(sheet)}
          title={sideTitle}
          onClose={onClose}
          width={520}
          scroll={false}
          padBody={false}
        >
          <View style={{ height: height * 0.78, flexShrink: 1 }}>{sheet}</View>
        </ModalSheet>
      )}
    </View>
  );
}

/**
 * The main column takes what the pane leaves; the pane neither grows nor shrinks, so its computed
 * width holds. `inBar` sets `paddingBottom` as well as `padding`, because the more specific value
 * in `head` would otherwise remain.
 */
const styles = StyleSheet.create({
  stage: { flex: 1, flexDirection: 'row', minHeight: 0 },
  main: { flex: 1, minWidth: 0 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 4, padding: 12, paddingBottom: 4 },
  belowBar: { paddingTop: 16 },
  inBar: { padding: 0, paddingBottom: 0 },
  phoneHead: { paddingHorizontal: 16 },
  back: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  title: { marginRight: 12, fontSize: 18, lineHeight: 24, fontWeight: '700' },
  tabs: { flexGrow: 0, flexShrink: 1 },
  list: { gap: 8, padding: 16, paddingTop: 10 },
  side: { flexGrow: 0, flexShrink: 0 },
});
