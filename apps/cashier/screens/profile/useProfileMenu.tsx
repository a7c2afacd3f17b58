import { type ReactNode, useState } from 'react';
import { ProfileMenu } from '../../session/account/ProfileMenu';
import type { Anchor } from '../../shell/tablet/ProfileButton';
import type { TopBarProps } from '../../shell/tablet/TopBar';
import { useProfile } from './useProfile';

/** The person's button for a top bar, and the menu that it opens, to be drawn beside the bar. */
export function useProfileMenu(): { profile: TopBarProps['profile']; menu: ReactNode } {
  const { person, actions, sheets } = useProfile();
  const [anchor, setAnchor] = useState<Anchor | null>(null);
  const { name, role } = person;
  return {
    profile: { name, role, open: anchor !== null, onPress: () => {}, onMeasure: setAnchor },
    menu: (
      <>
        {anchor && (
          <ProfileMenu anchor={anchor} person={person} actions={actions} onClose={() => setAnchor(null)} />
        )}
        {sheets}
      </>
    ),
  };
}
