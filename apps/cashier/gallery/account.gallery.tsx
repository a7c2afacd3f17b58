/*
 * Shows the account menu and its PIN sheets as gallery pages without a server or a real sign-in.
 * The pages pass made-up data and callbacks that do nothing, so pressing a button here changes
 * nothing outside the component shown. Each is marked full, which makes Gallery render it without
 * its own padding and scroll view.
 */
import { useWindowDimensions } from 'react-native';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { ChangePinSheet } from '../session/account/ChangePinSheet';
import { DoneState } from '../session/account/DoneState';
import { ProfileMenu } from '../session/account/ProfileMenu';
import { SessionContext } from '../session/SessionContext';
import type { GalleryPage } from './pages';

const nothing = () => {};

const session = {
  staffId: 'sari',
  staffName: 'Sari Wulandari',
  role: 'Kasir',
  roleKey: 'cashier',
  signedInAt: '',
  token: '',
  expiresAt: '',
} as const;

function Menu() {
  // The anchor stands in for the button that opens the menu. It ends 16 pixels from the right edge
  // at any width: at 1280 it runs from 1084 to 1264.
  const { width } = useWindowDimensions();
  // Counted back from now, so the shift has been open for 2 hours and 5 minutes whenever the page
  // is rendered.
  const shiftOpenedAt = new Date(Date.now() - 125 * 60_000).toISOString();
  return (
    <ProfileMenu
      anchor={{ x: width - 196, y: 12, width: 180, height: 44 }}
      person={{ name: session.staffName, role: 'Kasir', place: 'Tebet', shiftOpenedAt }}
      actions={{
        onLockPos: nothing,
        onOpenTill: nothing,
        onCloseShift: nothing,
        language: true,
        onSwitchOutlet: nothing,
        onOpenPrinterSettings: nothing,
        onChangePin: nothing,
        onSignOut: nothing,
      }}
      onClose={nothing}
    />
  );
}

export const pages: GalleryPage[] = [
  { title: 'Account: profile menu', full: true, render: () => <Menu /> },
  {
    title: 'Account: change PIN',
    full: true,
    // The sheet is given its session through the context, so it can be shown outside the app's own
    // session provider.
    render: () => (
      <SessionContext value={{ session, signOutForKitchen: async () => {} }}>
        <ChangePinSheet onClose={nothing} />
      </SessionContext>
    ),
  },
  {
    title: 'Account: PIN queued',
    full: true,
    render: () => (
      <ModalSheet title="Ubah PIN">
        <DoneState done="queued" onEnd={nothing} />
      </ModalSheet>
    ),
  },
];
