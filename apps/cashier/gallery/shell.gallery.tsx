/*
 * Mounts the tablet and phone frames with sample navigation, placeholder pages and a low stock
 * notice, so the shell can be seen without real screens. The navigation entries are built first,
 * the tablet views are derived from their keys, and the phone views extend those. The open view
 * and the notices live outside these components, so they are set from effects after mounting. The
 * phone sample also puts the view back when it leaves.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { Text } from '../kit/text/Text';
import { usePhoneTheme } from '../kit/theme/phoneTheme';
import { useThemeOnly } from '../kit/theme/useTheme';
import { MORE, openView, type ShellViews } from '../shell/currentView';
import { pushNotification } from '../shell/notices/notifications';
import { fnbGroups } from '../shell/phone/moreGroups';
import { PhoneFrame } from '../shell/phone/PhoneFrame';
import { fnbTabs } from '../shell/phone/tabs';
import { buildFnbNav } from '../shell/tablet/navEntries';
import { TabletFrame } from '../shell/tablet/TabletFrame';
import { TopBar } from '../shell/tablet/TopBar';
import { ForceUpdateScreen } from '../shell/update/ForceUpdateScreen';
import type { GalleryPage } from './pages';

const ALL = {
  menuEdit: true,
  bundleManage: false,
  promoManage: false,
  stockManage: true,
  rentalSettings: false,
  reportsAny: true,
};
/**
 * Has to come before `views`, which reads its keys while the module loads.
 */
const nav = buildFnbNav(ALL, { newOrders: 2 });

/**
 * Stands in for a real screen: the order column keeps 480 and the tray takes the rest, so a 1280
 * wide area leaves the tray 800.
 */
function Tray() {
  const theme = useThemeOnly();
  return (
    <View style={styles.work}>
      <View style={[styles.tray, { backgroundColor: theme.frameBg }]} />
      <View style={styles.order} />
    </View>
  );
}
/**
 * Deriving the keys from `nav` gives a newly added entry a placeholder without an edit here.
 * 'pengaturan' is added by hand.
 */
const views: ShellViews = Object.fromEntries(
  [...nav.map(({ key }) => key), 'pengaturan'].map((key) => [key, { component: Tray }]),
);

const ORDER_TYPES = ['Di sini', 'Bawa pulang', 'Antar'];

/**
 * The first order type is drawn as selected by its position; presses have no handler, so the
 * highlight stays there.
 */
function OrderChips() {
  const theme = useThemeOnly();
  const chip = [styles.chip, { backgroundColor: theme.chip }];
  return (
    <>
      <View style={[styles.types, { backgroundColor: theme.chip }]}>
        {ORDER_TYPES.map((type, index) => (
          <Press
            key={type}
            style={[
              styles.type,
              index === 0 && { backgroundColor: theme.raised, boxShadow: theme.liftShadow },
            ]}
          >
            <Text style={{ fontWeight: '600' }}>{type}</Text>
          </Press>
        ))}
      </View>
      <Press style={chip}>
        <I.Armchair size={18} />
        <Text style={{ fontWeight: '600' }}>{'Meja 5'}</Text>
        <I.ChevronD size={16} />
      </Press>
      <Press style={chip}>
        <I.UserPlus size={18} />
        <Text style={{ fontWeight: '600' }}>{'Member'}</Text>
      </Press>
    </>
  );
}

/**
 * The empty dependency list pushes the notice once per mount. In the render body it would be
 * pushed again on every render.
 */
function useSampleNotice() {
  useEffect(() => {
    pushNotification({
      id: 'low:1',
      kind: 'low_stock',
      title: 'Stok menipis',
      body: 'Susu Oat tinggal 3',
      createdAt: Date.now(),
    });
  }, []);
}

function Tablet() {
  useSampleNotice();
  return (
    <TabletFrame
      nav={nav}
      views={views}
      bar={
        <TopBar
          order={{ estimate: { orderChips: 399, customerEmpty: true }, render: () => <OrderChips /> }}
          profile={{ name: 'Rani Putri', role: 'Kasir', open: false, onPress: () => {}, onMeasure: () => {} }}
        />
      }
    />
  );
}

function PhonePage() {
  const pt = usePhoneTheme();
  return <View style={[styles.phoneTray, { backgroundColor: pt.bg }]} />;
}
/**
 * Starts from the tablet keys and adds five more. A key listed twice collapses into one entry,
 * with the same component either way.
 */
const phoneViews: ShellViews = Object.fromEntries(
  [...Object.keys(views), 'sinkron', 'parkir', 'shift', 'printer', 'paket'].map((key) => [
    key,
    { component: PhonePage },
  ]),
);

function Phone({ view }: { view: string }) {
  const t = useT();
  useSampleNotice();
  // The open view is shared, so the cleanup returns it to 'kasir' for whatever mounts next. When
  // `view` changes, the cleanup runs before the new effect: 'kasir' is opened first, then the new
  // view.
  useEffect(() => {
    openView(view);
    return () => openView('kasir');
  }, [view]);
  return (
    <PhoneFrame
      views={phoneViews}
      tabs={fnbTabs(t, 2)}
      moreGroups={fnbGroups(t)}
      header={{
        outletName: 'Kopi Serambi',
        shiftLine: 'Shift Rani, sejak 07.58',
        onOpenShift: () => {},
        onMember: () => {},
      }}
    />
  );
}

const styles = StyleSheet.create({
  work: { flex: 1, flexDirection: 'row' },
  tray: { flex: 1, borderTopLeftRadius: 22, borderTopRightRadius: 22 },
  order: { width: 480 },
  phoneTray: { flex: 1, borderTopLeftRadius: 22, borderTopRightRadius: 22 },
  types: { flexDirection: 'row', height: 44, borderRadius: 14, padding: 3 },
  type: { paddingHorizontal: 16, borderRadius: 11, justifyContent: 'center' },
  chip: {
    height: 44,
    borderRadius: 14,
    paddingHorizontal: 14,
    gap: 8,
    flexDirection: 'row',
    alignItems: 'center',
  },
});

export const pages: GalleryPage[] = [
  { title: 'Tablet frame', full: true, render: () => <Tablet /> },
  { title: 'Phone frame', full: true, render: () => <Phone view="kasir" /> },
  { title: 'Phone: More', full: true, render: () => <Phone view={MORE} /> },
  { title: 'Phone: page', full: true, render: () => <Phone view="transaksi" /> },
  {
    title: 'Update needed',
    full: true,
    render: () => <ForceUpdateScreen minVersion="2.3.0" onRetry={() => {}} />,
  },
];
