import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useState } from 'react';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { GoldNotice } from '../../kit/notice/GoldNotice';
import { useCurrentView } from '../../shell/currentView';
import { MattersList } from './MattersList';
import { useMatters } from './useMatters';

/** Where people come to the counter, or to their class. The door has the list itself. */
const SHOWN_IN = ['kasir', 'jadwal'];

/** Says where people are served that something waits for a decision. */
export function MattersBanner({ inset }: { inset?: string }) {
  const outlet = useTillOutlet();
  // Only services have members, classes or packages.
  return outlet?.vertical === 'service' ? <Banner outlet={outlet} inset={inset} /> : null;
}

function Banner({ outlet, inset }: { outlet: Outlet; inset: string | undefined }) {
  const t = useT();
  // Read in the other views, too: it comes back with the view, not after it.
  const { matters, reload } = useMatters(outlet);
  const isShown = SHOWN_IN.includes(useCurrentView()) && matters.length > 0;
  const [isOpen, setOpen] = useState(false);
  // The next one must not open the list in the middle of a sale.
  if (!isShown && isOpen) setOpen(false);
  return (
    <>
      {isShown && (
        <GoldNotice
          testID="matters"
          label={t('matters.bannerTpl', { n: matters.length })}
          inset={inset}
          onPress={() => setOpen(true)}
        />
      )}
      <ModalSheet open={isOpen} title={t('matters.title')} width={640} onClose={() => setOpen(false)}>
        <MattersList outlet={outlet} matters={matters} reload={reload} onLeave={() => setOpen(false)} />
      </ModalSheet>
    </>
  );
}
