/*
 * Lays out the page on which a person picks among businesses and their outlets: brand and language
 * on top, then title, cards and sign-out. It holds no state and passes the search result on to
 * WorkplaceList, together with the callbacks. What it decides itself is the layout, from the width
 * of the window and the number of businesses.
 */
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { LangSwitcher } from '../../kit/LanguageSwitcher';
import { Press } from '../../kit/Press';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { BrandMark } from '../signin/BrandMark';
import type { WorkplaceSearch } from './findWorkplace';
import { WorkplaceList } from './WorkplaceList';

/**
 * Compared with the width of the window, not of the page; 760 itself counts as wide. The page's
 * padding of 16 on both sides then leaves 728 for the cards.
 */
const WIDE_FROM = 760;

/** After an account's sign-in: where does this device work? */
export function WorkplaceScreen(props: {
  /**
   * Narrowed to the kind that carries businesses. The whole object is spread into the list below,
   * which is how busy outlet, errors, lock and unsent count get there.
   */
  list: WorkplaceSearch & { kind: 'pick' };
  onPick: (tenantId: string, outletId: string) => void;
  onDiscardLocked?: () => void;
  onSignOut: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const insets = useSafeAreaInsets();
  // The hook renders again when the window changes, so turning a tablet can switch between one and
  // two columns.
  const wide = useWindowDimensions().width >= WIDE_FROM;
  // More than one business widens the page from 560 to 960 and changes the title.
  const { workplaces } = props.list;
  return (
    <ScrollView
      style={{ backgroundColor: theme.frameBg }}
      contentContainerStyle={[
        styles.page,
        { paddingTop: insets.top + 12, paddingBottom: insets.bottom + 12 },
        { maxWidth: workplaces.length > 1 ? 960 : 560 },
      ]}
    >
      <View style={styles.bar}>
        <BrandMark size={44} />
        <LangSwitcher compact onTray />
      </View>
      <Text role="heading" style={styles.title}>
        {t(workplaces.length > 1 ? 'workplace.pickTitle' : 'phone.auth.outlet.title')}
      </Text>
      <MutedText style={styles.lead}>{t('phone.auth.outlet.subtitle')}</MutedText>
      <WorkplaceList
        {...props.list}
        wide={wide}
        onPick={props.onPick}
        onDiscardLocked={props.onDiscardLocked}
      />
      <Press onPress={props.onSignOut} style={styles.out}>
        <I.Logout size={16} color={theme.textMuted} />
        <MutedText>{t('gate.signOut')}</MutedText>
      </Press>
    </ScrollView>
  );
}

/**
 * `width`, `maxWidth` and `alignSelf` work together: the page fills a narrow window and stays a
 * centred column in a broad one.
 */
const styles = StyleSheet.create({
  page: { flexGrow: 1, width: '100%', alignSelf: 'center', paddingHorizontal: 16 },
  bar: { height: 56, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  title: { marginTop: 24, fontFamily: 'PlusJakartaSans_800ExtraBold', fontSize: 28, lineHeight: 36 },
  lead: { marginTop: 4, marginBottom: 20, fontSize: 15, lineHeight: 20 },
  out: {
    height: 44,
    marginTop: 12,
    alignSelf: 'center',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
  },
});
