/*
 * Draws the top bar and decides how much of each part it can show. The bar measures its own width
 * and estimates from texts and metrics what its parts need; placeMenuChip turns both into a fit
 * and into the forms of the menu and update chips. The results reach the parts as props such as
 * compact, bare and form. Since the width comes from layout, the first render works with 0 and a
 * later one corrects it.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useFontScale } from '../../kit/text/textScale';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { Attention } from '../attention';
import { openNotificationTray } from '../notices/NotificationTray';
import { useUnreadCount } from '../notices/notifications';
import { useSyncPill } from '../sync/useSyncPill';
import { useUpdateReady } from '../update/applyUpdate';
import { CTRL, textEm } from './barMetrics';
import { estimateChipWidth, type OrderEstimate, shellBarParts } from './barWidths';
import type { BarFit } from './fitBar';
import { InboxButton } from './InboxButton';
import { useHasFilters, ViewFilters } from './InTopBar';
import { MenuChip, type MenuChipActions, menuChipKind } from './MenuChip';
import { type Anchor, ProfileButton } from './ProfileButton';
import { placeMenuChip } from './placeMenuChip';
import { SyncPill } from './SyncPill';
import { AlertChip, PollingChip, rentalChipLabel, UpdateReadyChip } from './statusChips';

const TITLE_PX = 18;
/** The title is never cut; a few filters beside it can be moved. */
function titleEstimate(title: string | undefined, hasFilters: boolean): OrderEstimate {
  // For the title 'Kasir' this is 5 x 0.58 x 18 + 44 = 96.2. With filters orderChips becomes 416.2
  // while orderMin stays 96.2, so the 320 of the filters is the part that can give way.
  const own = title ? textEm(title) * TITLE_PX + CTRL : 0;
  return { orderChips: own + (hasFilters ? 320 : 0), orderMin: own, customerEmpty: false };
}

export interface TopBarProps {
  /** The view's own chips at the left, with an estimate of the width they take in full. */
  order?: { estimate: OrderEstimate; render: (fit: BarFit) => ReactNode };
  /** For views without chips. */
  title?: string;
  /** From a view that only others lead to. */
  onBack?: () => void;
  /**
   * Without it there is no profile button, and the estimate works with empty names.
   */
  profile?: {
    name: string;
    role: string;
    open: boolean;
    onPress: () => void;
    onMeasure: (at: Anchor) => void;
  };
  /**
   * The two handlers only decide the kind of chip; a press calls onPress. With neither of them no
   * chip appears, even if menu is given.
   */
  menu?: MenuChipActions & { onPress: () => void; onPlace?: (at: Anchor | null) => void };
  attention?: Attention & { a11yLabel: string };
  rentalAlert?: Attention & { a11yLabel: string };
  polling?: boolean;
}

export function TopBar({
  order,
  profile,
  menu,
  attention,
  rentalAlert,
  polling = false,
  title,
  onBack,
}: TopBarProps) {
  const t = useT();
  const theme = useThemeOnly();
  const fontScale = useFontScale();
  // 0 means not measured yet. placeMenuChip then gives no menu chip but the update chip in full,
  // as bar.test.ts checks.
  const [width, setWidth] = useState(0);
  const unread = useUnreadCount();
  const sync = useSyncPill();
  const updateReady = useUpdateReady();
  const hasFilters = useHasFilters();
  const menuKind = menu && menuChipKind(menu);
  const rentalLabel = rentalAlert && rentalChipLabel(rentalAlert.count);
  // Undefined at a count of 0, which takes the chip out of both the estimate and the bar.
  const attentionLabel = attention && attention.count > 0 ? `${attention.count}` : undefined;

  // What takes room in the bar is counted here, apart from the menu and update chips, which go to
  // placeMenuChip on their own. The title's estimate is used only when the view brings no order
  // chips.
  const parts = shellBarParts({
    fontScale,
    view: sync.view,
    t,
    // It stands in the profile menu.
    langInBar: false,
    polling,
    rentalAlert: rentalLabel !== undefined,
    attentionLabel,
    orderEstimate: order?.estimate ?? titleEstimate(title, hasFilters),
    hasInbox: true,
    inboxLabel: '',
    profileName: profile?.name ?? '',
    profileRole: profile?.role ?? '',
  });
  const chip = (text: string, chevron = false) => estimateChipWidth({ text, icon: true, chevron }, fontScale);
  // Both chips come with more than one width, so a shorter form can be chosen before a chip is
  // dropped. An undefined chip is not offered at all. offersMeja is true for the kinds 'both' and
  // 'meja'.
  const placed = placeMenuChip(
    width,
    parts,
    menuKind && {
      offersMeja: menuKind.kind !== 'book',
      w: chip(t(menuKind.labelKey), menuKind.chevron),
      shortW: CTRL,
    },
    updateReady
      ? { full: chip(t('shell.update.chip')), short: chip(t('shell.update.chipShort')), icon: CTRL }
      : undefined,
  );
  // The same fit goes to the view's chips, the polling chip, the sync pill and the profile button,
  // so they shrink by one decision.
  const { fit } = placed;

  return (
    <View onLayout={({ nativeEvent }) => setWidth(Math.round(nativeEvent.layout.width))} style={styles.bar}>
      <View style={styles.order}>
        {order?.render(fit)}
        {title && onBack && (
          <Press label={t('common.back')} onPress={onBack} style={styles.back}>
            <I.ArrowL />
          </Press>
        )}
        {title && (
          <Text role="heading" numberOfLines={1} style={styles.title}>
            {title}
          </Text>
        )}
        {title && <ViewFilters />}
      </View>
      {polling && <PollingChip compact={fit.pollingCompact} />}
      {rentalAlert && rentalLabel && (
        <AlertChip {...rentalAlert} label={rentalLabel} tone={theme.tonesRose} />
      )}
      {attention && attentionLabel && (
        <AlertChip {...attention} label={attentionLabel} tone={theme.tonesGold} />
      )}
      {placed.update !== 'none' && updateReady && <UpdateReadyChip form={placed.update} />}
      {menu && menuKind && placed.menu !== 'none' && (
        <MenuChip kind={menuKind} form={placed.menu} onPress={menu.onPress} onPlace={menu.onPlace} />
      )}
      <SyncPill view={sync.view} compact={fit.syncCompact} onPress={() => void sync.onPress()} />
      <InboxButton
        icon={I.Bell}
        label=""
        iconOnly
        a11yLabel={t('notif.tray.title')}
        count={unread}
        onPress={openNotificationTray}
      />
      {profile && <ProfileButton {...profile} compact={fit.userCompact} bare={fit.userBare} />}
    </View>
  );
}

/**
 * These figures match barMetrics: the side paddings 8 + 16 are BAR_RESERVE and the gap is GAP, so
 * a change here needs one there. The negative margin of the back button cancels the gap before the
 * title, which has 8 of padding itself.
 */
const styles = StyleSheet.create({
  bar: {
    height: 64,
    flexShrink: 0,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingLeft: 8,
    paddingRight: 16,
  },
  order: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: 8 },
  back: { width: 44, height: 44, marginRight: -8, alignItems: 'center', justifyContent: 'center' },
  title: { flexShrink: 1, paddingLeft: 8, fontSize: 18, lineHeight: 22, fontWeight: '700' },
});
