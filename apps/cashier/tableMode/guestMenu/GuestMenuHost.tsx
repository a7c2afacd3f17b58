/*
 * Shows the sheets that come before guests get the device: a choice between the menu book and
 * table mode, and an explanation before the book. `guestMenuSheet` says which one is open, so
 * setting it to one replaces the other and null closes both. A choice closes its sheet and then
 * runs its action, which may open the explanation through the same store. From there the book
 * opens directly.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { GUEST_BOOK_EXPLAINER_KEY } from '../../api/storage/keys';
import { useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { shopKey } from '../../i18n/shopKey';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I, type IconComponent } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useShowMenu } from '../../menuBook/useShowMenu';
import { useStore } from '../../platform/createStore';
import { markSeen } from '../../shell/seenMarks';
import { DontShowAgain } from '../DontShowAgain';
import { guestMenuSheet, useGuestMenu } from './guestMenu';

const close = () => guestMenuSheet.set(null);

/** The questions between the till's menu button and what a guest gets to see. */
export function GuestMenuHost() {
  const sheet = useStore(guestMenuSheet);
  // The choices stay mounted and are told whether they are open. The explanation is mounted anew
  // each time, so its checkbox starts out ticked again.
  return (
    <>
      <Choices open={sheet === 'choices'} />
      {sheet === 'aboutBook' && <AboutBook />}
    </>
  );
}

/**
 * A row appears only if its action exists, so an outlet without table mode gets no row for it.
 */
function Choices({ open }: { open: boolean }) {
  const t = useT();
  const vertical = useTillOutlet()?.vertical;
  const { onShowMenu, onModeMeja } = useGuestMenu();
  // Undefined while the cart has no table; the row then shows nothing at its right.
  const table = useCart((cart) => cart.table?.code);
  return (
    <ModalSheet open={open} onClose={close} title={t('menuPop.title')} width={460}>
      <View style={styles.choices}>
        {onShowMenu && (
          <Choice
            icon={I.BookOpen}
            title={t(shopKey(vertical, 'menuPop.book.title'))}
            sub={t(shopKey(vertical, 'menuPop.book.sub'))}
            onPress={onShowMenu}
          />
        )}
        {onModeMeja && (
          <Choice
            icon={I.Plate}
            title={t('menuPop.meja.title')}
            sub={t('menuPop.meja.sub')}
            right={table && t('menuPop.meja.table', { code: table })}
            onPress={onModeMeja}
          />
        )}
      </View>
    </ModalSheet>
  );
}

function Choice(props: {
  icon: IconComponent;
  title: string;
  sub: string;
  right?: string;
  onPress: () => void;
}) {
  const theme = useThemeOnly();
  const { icon: Icon } = props;
  return (
    <Press
      label={props.title}
      onPress={() => {
        // Closing has to come first. The action may set the store to 'aboutBook', and a close
        // after it would wipe that out, so the explanation would never appear.
        close();
        props.onPress();
      }}
      style={[styles.choice, { backgroundColor: theme.chip }]}
    >
      <Icon size={24} color={theme.textSub} />
      <View style={styles.texts}>
        <Text style={styles.title}>{props.title}</Text>
        <SubText style={styles.sub}>{props.sub}</SubText>
      </View>
      {props.right && <Text style={styles.title}>{props.right}</Text>}
      <I.Chevron size={18} color={theme.textMuted} />
    </Press>
  );
}

/** Before the first book: how it is left again. */
function AboutBook() {
  const t = useT();
  const vertical = useTillOutlet()?.vertical;
  // Opens the book itself, not through `onShowMenu` of useGuestMenu: that one looks for the seen
  // mark and, with the box unticked, would bring up this sheet again.
  const showMenu = useShowMenu();
  // Ticked from the start, so whoever just goes on won't see the explanation again.
  const [isLast, setIsLast] = useState(true);
  return (
    <ButtonSheet
      onClose={close}
      title={t(shopKey(vertical, 'menuPop.book.title'))}
      icon={I.BookOpen}
      width={460}
      beside={<GhostButton onPress={close}>{t('common.cancel')}</GhostButton>}
      label={t('guest.explain.go')}
      onPress={() => {
        // Marked only on the way to the book. Cancelling leaves no mark, even with the box ticked,
        // and the explanation comes again next time.
        if (isLast) markSeen(GUEST_BOOK_EXPLAINER_KEY);
        close();
        showMenu?.();
      }}
    >
      <SubText style={styles.about}>{t('guest.explain.book')}</SubText>
      <DontShowAgain checked={isLast} onChange={setIsLast} />
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  choices: { gap: 8 },
  choice: {
    minHeight: 76,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    padding: 14,
    borderRadius: 16,
  },
  texts: { flex: 1, gap: 2 },
  title: { fontSize: 16, lineHeight: 20, fontWeight: '700' },
  sub: { fontSize: 13, lineHeight: 18 },
  about: { fontSize: 15, lineHeight: 22 },
});
