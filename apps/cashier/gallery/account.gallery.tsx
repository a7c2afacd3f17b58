import { useWindowDimensions } from 'react-native';
import { ProfileMenu } from '../session/account/ProfileMenu';
import type { GalleryPage } from './pages';

const nothing = () => {};
const sari = { name: 'Sari Wulandari', role: 'Kasir' };

function Menu() {
  const { width } = useWindowDimensions();
  return (
    <ProfileMenu
      anchor={{ x: width - 196, y: 12, width: 180, height: 44 }}
      {...sari}
      place="Tebet"
      shiftOpenedAt={new Date(Date.now() - 125 * 60_000).toISOString()}
      actions={{
        onLockPos: nothing,
        onOpenTill: nothing,
        onCloseShift: nothing,
        language: true,
        onSwitchOutlet: nothing,
        onOpenPrinterSettings: nothing,
        onSignOut: nothing,
      }}
      onClose={nothing}
    />
  );
}

export const pages: GalleryPage[] = [{ title: 'Account: profile menu', full: true, render: () => <Menu /> }];
