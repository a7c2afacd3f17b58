import { useState } from 'react';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { shopKey } from '../../i18n/shopKey';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { StarterMenuSheet } from './StarterMenuSheet';

/** Beside "add an item" where the menu is still empty. */
export function StarterMenuButton() {
  const t = useT();
  const outlet = useTillOutlet();
  const [isOpen, setIsOpen] = useState(false);
  if (!outlet) return null;
  return (
    <>
      <GhostButton icon={I.Sparkles} onPress={() => setIsOpen(true)}>
        {t(shopKey(outlet.vertical, 'starterMenu.open'))}
      </GhostButton>
      {isOpen && <StarterMenuSheet outlet={outlet} onClose={() => setIsOpen(false)} />}
    </>
  );
}
