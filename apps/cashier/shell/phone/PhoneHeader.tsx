/*
 * Draws the strip above a phone view in one of two forms: a back arrow with a title, or the till's
 * main header with badge, name, status line and buttons. `mode` picks the form. In the main one,
 * most parts hang on their handler or value: leave it out and the part isn't drawn. The status
 * line has room for one thing, so being offline hides the shift.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { shopKey } from '../../i18n/shopKey';
import { Icon } from '../../kit/icons/Icon';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { usePhoneTheme } from '../../kit/theme/phoneTheme';
import { OutletBadge } from '../OutletBadge';
import { useBadgeName } from '../outletLabel';
import { Placed } from '../Placed';
import type { Anchor } from '../tablet/ProfileButton';
import { CountBadge } from './CountBadge';

export interface PhoneMainHeader {
  /**
   * Declared just so that `mode` tells the two forms apart: a main header leaves it out, and
   * TypeScript narrows the props by that.
   */
  mode?: undefined;
  /**
   * Used for the badge while outletName is empty; it is never shown as the header's name.
   */
  outletCode: string;
  outletName: string;
  onMember?: () => void;
  /**
   * Takes the place of the outlet's name while it isn't empty.
   */
  memberName?: string;
  /** What guests may see on this phone. */
  onShowGuests?: () => void;
  /** Where the button for that stands; null once it is gone. */
  onGuestsPlace?: (at: Anchor | null) => void;
  /**
   * At 0 the bell stays and loses its count.
   */
  unread: number;
  onBell?: () => void;
  /** How many changes haven't been sent, and the list of them. */
  queued?: number;
  /** Those among them that need a person. */
  refused?: number;
  /**
   * Without it there is no queue button, however many changes wait, and the offline line has
   * nothing to open.
   */
  onOpenQueue?: () => void;
  /** What the till says while no request gets through. */
  offline?: string;
  /** What else would take a row of its own, where a phone held sideways has none to give. */
  notice?: ReactNode;
  /** While a shift is open: who opened it and since when. */
  shiftLine?: string;
  /**
   * Without it an open shift has no line at all.
   */
  onOpenShift?: () => void;
  /**
   * Wins over an open shift's props: the line then asks to start one, and a press calls
   * onStartShift.
   */
  shiftClosed?: boolean;
  onStartShift?: () => void;
}

/**
 * Callers of the sub form must give title and onBack; the till's values belong to the other form.
 */
export type PhoneHeaderProps = { mode: 'sub'; title: string; onBack: () => void } | PhoneMainHeader;

export const PhoneHeader = (props: PhoneHeaderProps) =>
  props.mode === 'sub' ? <SubHeader {...props} /> : <MainHeader {...props} />;

function SubHeader({ title, onBack }: { title: string; onBack: () => void }) {
  const t = useT();
  return (
    <View style={[styles.header, styles.sub]}>
      <HeaderButton icon="back" label={t('common.back')} onPress={onBack} />
      <Text role="heading" numberOfLines={1} style={styles.title}>
        {title}
      </Text>
    </View>
  );
}

function MainHeader(props: PhoneMainHeader) {
  const t = useT();
  const vertical = useTillOutlet()?.vertical;
  const pt = usePhoneTheme();
  // Goes by the outlet even while a member is named, so the badge doesn't change with the guest.
  const badgeName = useBadgeName(props.outletName || props.outletCode);
  // The refused ones take over the queue button: 3 queued with 1 refused shows 1 in the danger
  // colour, 3 queued with none refused shows 3 in the warning colour. The button itself hangs on
  // `queued`, so that number has to include the refused.
  const { unread, queued = 0, refused = 0, memberName } = props;
  return (
    <View style={styles.header}>
      <OutletBadge name={badgeName} size={40} />
      <View style={styles.texts}>
        <Text role="heading" numberOfLines={1} style={styles.name}>
          {memberName || props.outletName}
        </Text>
        {props.offline ? <OfflineLine {...props} text={props.offline} /> : <ShiftLine {...props} />}
      </View>
      {props.notice && <View style={styles.notice}>{props.notice}</View>}
      {queued > 0 && props.onOpenQueue && (
        <HeaderButton
          icon="refresh"
          label={
            refused > 0
              ? t('sync.pill.quarantinedA11y', { n: refused })
              : t('phone.header.queueTpl', { n: queued })
          }
          onPress={props.onOpenQueue}
        >
          {refused > 0 ? (
            <CountBadge count={refused} fill={pt.danger} ink={pt.onAccent} />
          ) : (
            <CountBadge count={queued} fill={pt.warningSoft} ink={pt.warningInk} />
          )}
        </HeaderButton>
      )}
      {props.onShowGuests && (
        <Placed onPlace={props.onGuestsPlace}>
          <HeaderButton
            icon="book"
            label={t(shopKey(vertical, 'phone.menuBook.button'))}
            onPress={props.onShowGuests}
          />
        </Placed>
      )}
      {props.onMember && (
        <HeaderButton icon="addMember" label={t('phone.header.member')} onPress={props.onMember} />
      )}
      {props.onBell && (
        <HeaderButton
          icon="bell"
          label={unread > 0 ? t('phone.header.bellUnreadTpl', { n: unread }) : t('phone.header.bell')}
          onPress={props.onBell}
        >
          {unread > 0 && <CountBadge count={unread} fill={pt.acA} ink={pt.onAccent} />}
        </HeaderButton>
      )}
    </View>
  );
}

/** Before whose shift it is: sales wait on the device from now on. */
function OfflineLine({ text, onOpenQueue }: { text: string; onOpenQueue?: () => void }) {
  // Has the role of a status, unlike the shift line, so that screen readers can announce it when
  // it appears.
  const pt = usePhoneTheme();
  return (
    <Press
      role="status"
      reach={{ top: 16, bottom: 12 }}
      label={text}
      onPress={onOpenQueue}
      style={styles.shift}
    >
      <View style={[styles.dot, { backgroundColor: pt.warningBorder }]} />
      <Text numberOfLines={1} style={[styles.shiftText, styles.strong, { color: pt.warningInk }]}>
        {text}
      </Text>
    </Press>
  );
}

function ShiftLine({ shiftClosed, onStartShift, shiftLine, onOpenShift }: PhoneMainHeader) {
  const t = useT();
  const pt = usePhoneTheme();
  // Nothing to start and nothing to open, so the name stands alone.
  if (!shiftClosed && !onOpenShift) return null;
  // An open shift without a shiftLine still gets a general text, so there is something to press.
  const text = shiftClosed ? t('phone.header.startShift') : (shiftLine ?? t('phone.header.shift'));
  // Only read aloud, before the text: the dot's colour says it to those who see it.
  const closed = t('phone.header.shiftClosed');
  return (
    <Press
      reach={{ top: 16, bottom: 12 }}
      label={shiftClosed ? `${closed}. ${text}` : text}
      onPress={shiftClosed ? onStartShift : onOpenShift}
      style={styles.shift}
    >
      <View style={[styles.dot, { backgroundColor: shiftClosed ? pt.warningBorder : pt.successBorder }]} />
      <Text
        numberOfLines={1}
        adjustsFontSizeToFit
        style={[styles.shiftText, { color: shiftClosed ? pt.acInk : pt.ink40 }, shiftClosed && styles.strong]}
      >
        {text}
      </Text>
    </Press>
  );
}

/**
 * The icon has no words, so the label has to carry the count as well. A child that is false, as
 * with nothing unread, leaves no empty badge behind.
 */
function HeaderButton(props: { icon: string; label: string; onPress: () => void; children?: ReactNode }) {
  return (
    <Press label={props.label} onPress={props.onPress} style={styles.button}>
      <Icon name={props.icon} />
      {props.children ? <View style={styles.badge}>{props.children}</View> : null}
    </Press>
  );
}

/**
 * The count lies over the corner of its button and takes no room, so icons don't move when it
 * comes or goes. The name and the status line share a column with minWidth 0: a long name is cut
 * before it pushes the buttons out.
 */
const styles = StyleSheet.create({
  header: {
    height: 60,
    flexShrink: 0,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingLeft: 16,
    paddingRight: 5,
  },
  sub: { paddingLeft: 5, gap: 2 },
  title: { flex: 1, fontSize: 18, lineHeight: 22, fontWeight: '700' },
  texts: { flex: 1, minWidth: 0, alignItems: 'flex-start' },
  // Notices bring the distance to the view below.
  notice: { flexShrink: 1, marginBottom: -12 },
  name: { fontSize: 16, lineHeight: 20, fontWeight: '700' },
  // As wide as its column, not as its text: one that was drawn smaller gets no room back by itself.
  shift: { flexDirection: 'row', alignItems: 'center', gap: 6, width: '100%' },
  shiftText: { fontSize: 12.5, lineHeight: 16, flexShrink: 1 },
  strong: { fontWeight: '700' },
  dot: { width: 8, height: 8, borderRadius: 4 },
  button: { width: 44, height: 44, flexShrink: 0, alignItems: 'center', justifyContent: 'center' },
  badge: { position: 'absolute', top: 4, right: 2 },
});
