/*
 * Puts a member's current packages, the ended ones at a service outlet and the stamp card under
 * each other. A tap in either list of packages opens the same `LotSheet`, and a finished action
 * there is reported to the page through `onChanged`.
 */
import type { PaketLot } from '@meradin/wire/packs/packages';
import { useState } from 'react';
import { View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import type { MemberCardProps } from '../../customers/book/memberCards';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PackageRows } from '../../packs/PackageRows';
import { roadToTill } from '../../packs/roadToTill';
import { StampRow } from '../../packs/StampRow';
import { useOutletPackages } from '../../packs/useOutletPackages';
import { useStampCard } from '../../packs/useStampCard';
import { useStore } from '../../platform/createStore';
import { EndedPackages } from './EndedPackages';
import { LotSheet } from './LotSheet';

/** On a member's page: the sessions that they have paid ahead, and their stamps. */
export function PackagesCard({ member, outletId, onChanged }: MemberCardProps) {
  const t = useT();
  const outlet = useTillOutlet();
  const { lotsFor } = useOutletPackages(outlet);
  const card = useStampCard(outlet, member.id);
  // As long as no road is set, the rows get no button to use a session.
  const road = useStore(roadToTill);
  const lots = lotsFor(member.id);
  // The tapped lot is kept whole, not just its id. While `lots` still has that id the sheet gets
  // the current version from there; a lot that is no longer in the list, such as a refunded one,
  // is shown as it was when tapped.
  const [open, setOpen] = useState<PaketLot | null>(null);
  return (
    <View>
      <PackageRows
        lots={lots}
        onOpen={setOpen}
        buttons={(item, choice) =>
          road && (
            <GhostButton
              onPress={() =>
                road({ customerId: member.id, name: member.name, phone: member.phone }, item, choice)
              }
            >
              {t('paketSesi.use')}
            </GhostButton>
          )
        }
      />
      {outlet?.vertical === 'service' && (
        <EndedPackages customerId={member.id} lots={lots} onOpen={setOpen} />
      )}
      {card && <StampRow card={card} />}
      {open && (
        <LotSheet
          lot={lots.find(({ lot_id }) => lot_id === open.lot_id) ?? open}
          outletId={outletId}
          onDone={() => {
            // Just a finished action tells the page; closing the sheet by hand does not.
            onChanged();
            setOpen(null);
          }}
          onClose={() => setOpen(null)}
        />
      )}
    </View>
  );
}
