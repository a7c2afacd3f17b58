/*
 * Lays the profile menu over the screen as a modal, with the person at the top and the list of
 * rows below. A transparent backdrop catches presses beside the menu, and these, the modal's own
 * close request and the rows of the list all end in the same onClose. The parent decides whether
 * the menu is there at all.
 */
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AppModal } from '../../kit/modal/AppModal';
import { Backdrop } from '../../kit/modal/Backdrop';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { Anchor } from '../../shell/tablet/ProfileButton';
import { ProfileHead, type ProfilePerson } from './ProfileHead';
import { ProfileMenuList } from './ProfileMenuList';
import { PROFILE_MENU_W, profileMenuFrame } from './profileMenuFrame';
import type { ProfileMenuActions } from './profileMenuRows';

/** Opens below the button in the top bar. */
export function ProfileMenu(props: {
  /** Of the button. */
  anchor: Anchor;
  person: ProfilePerson;
  actions: ProfileMenuActions;
  onClose: () => void;
}) {
  const theme = useThemeOnly();
  const { person, onClose } = props;
  // Worked out on each render, so the menu follows when the window or its insets change.
  const frame = profileMenuFrame(props.anchor, useWindowDimensions(), useSafeAreaInsets());
  return (
    <AppModal visible onRequestClose={onClose} label={person.name}>
      <Backdrop color="transparent" onPress={onClose} />
      <View
        style={[styles.menu, frame, { backgroundColor: theme.modalSurface, boxShadow: theme.sheetShadow }]}
      >
        <View style={styles.head}>
          <ProfileHead {...person} />
        </View>
        <ScrollView style={styles.scroll}>
          <ProfileMenuList actions={props.actions} onClose={onClose} />
        </ScrollView>
      </View>
    </AppModal>
  );
}

/**
 * The list may shrink but not grow: a short one leaves no gap below it, and a long one scrolls
 * while the head stays in place. The hidden overflow keeps rows inside the rounded corners.
 */
const styles = StyleSheet.create({
  menu: { position: 'absolute', width: PROFILE_MENU_W, borderRadius: 20, overflow: 'hidden' },
  head: { flexDirection: 'row', paddingHorizontal: 20, paddingTop: 18, paddingBottom: 14 },
  scroll: { flexGrow: 0, flexShrink: 1 },
});
