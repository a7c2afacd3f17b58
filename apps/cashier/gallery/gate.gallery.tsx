/*
 * Shows the screens that stand between sign-in and work: choosing a workplace, having no outlet
 * yet, and having nobody to choose. Small builders make the sample businesses, and the two
 * workplace pages spread one base list and override what differs. The callbacks do nothing, so no
 * choice leads on to another screen.
 */
import type { Workplace } from '@meradin/wire/session/me';
import { View } from 'react-native';
import { RosterMessage, type RosterProblem } from '../session/gate/RosterMessage';
import { PairingOfflinePanel } from '../session/workplace/PairingOfflinePanel';
import { WorkplaceScreen } from '../session/workplace/WorkplaceScreen';
import type { GalleryPage } from './pages';

const nothing = () => {};

/**
 * The name is also the id, so other samples can refer to an outlet by name: the error for "Kemang"
 * below finds its outlet that way.
 */
const outlet = (name: string, address: string, vertical: 'fnb' | 'retail' = 'fnb') => ({
  id: name,
  name,
  vertical,
  address,
});
/**
 * Tenant id and name are the same here too, which is why the locked tenant can be given as "Toko
 * Melati".
 */
const business = (name: string, role: string, outlets: Workplace['outlets']): Workplace => ({
  tenant_id: name,
  tenant_name: name,
  business_name: name,
  role,
  suspended: false,
  outlets,
});
/**
 * Covers a business with two outlets, one with a single shop of the other vertical, and a
 * suspended one whose outlet has no address. The spread comes first so that suspended overrides
 * the builder's false.
 */
const workplaces = [
  business('Kopi Serambi', 'owner', [
    outlet('Tebet', 'Jl. Tebet Raya 12, Jakarta Selatan'),
    outlet('Kemang', 'Jl. Kemang Selatan 8, Jakarta Selatan'),
  ]),
  business('Toko Melati', 'manager', [outlet('Depok', 'Jl. Margonda 101, Depok', 'retail')]),
  { ...business('Warung Lama', 'owner', [outlet('Bogor', '')]), suspended: true },
];
/**
 * Keeps "pick" as a literal type, by which the screen can tell this kind of list from others.
 */
const list = { kind: 'pick', workplaces, lockedTenantId: null, unsentCount: 0 } as const;
const problems: RosterProblem[] = ['unreachable', 'expired', 'offline', 'empty'];

export const pages: GalleryPage[] = [
  {
    title: 'Gate: workplaces',
    full: true,
    render: () => (
      <WorkplaceScreen
        list={{ ...list, workplaces: [...workplaces], errors: { Kemang: 'outlet_not_accessible' } }}
        onPick={nothing}
        onSignOut={nothing}
      />
    ),
  },
  {
    title: 'Gate: unsent work keeps the device',
    full: true,
    // Three unsent items tie the device to one tenant. This is the page that also passes
    // onDiscardLocked, the way out of that lock.
    render: () => (
      <WorkplaceScreen
        list={{ ...list, workplaces: [...workplaces], lockedTenantId: 'Toko Melati', unsentCount: 3 }}
        onPick={nothing}
        onDiscardLocked={nothing}
        onSignOut={nothing}
      />
    ),
  },
  {
    title: 'Gate: no outlet yet',
    full: true,
    render: () => <PairingOfflinePanel reason="network" onRetry={nothing} onSignOut={nothing} />,
  },
  {
    title: 'Gate: nobody to choose',
    // Stacks the message for all four problems, with the same table handed back in each, so their
    // wording and height can be compared at once.
    render: () => (
      <View>
        {problems.map((problem) => (
          <RosterMessage
            key={problem}
            problem={problem}
            handBack={{ title: 'Kembali dari Meja 5', summary: '2 pesanan, 5 menu dari tamu' }}
            onRetry={nothing}
            onCreate={nothing}
            onSignOut={nothing}
          />
        ))}
      </View>
    ),
  },
];
