import { useState } from 'react';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { shopKey } from '../../i18n/shopKey';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { BUSINESS_PACKS } from './businessPacks';
import { StarterMenuSheet } from './StarterMenuSheet';

/** Beside "add an item" where the menu is still empty; there are lists for some kinds of business only. */
export function StarterMenuButton() {
  const t = useT();
  const vertical = useTillOutlet()?.vertical;
  const [isOpen, setIsOpen] = useState(false);
  if (!BUSINESS_PACKS.some((pack) => pack.vertical === vertical)) return null;
  return (
    <>
      <GhostButton icon={I.Sparkles} onPress={() => setIsOpen(true)}>
        {t(shopKey(vertical, 'starterMenu.open'))}
      </GhostButton>
      {isOpen && <StarterMenuSheet onClose={() => setIsOpen(false)} />}
    </>
  );
}
