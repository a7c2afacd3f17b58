import { View } from 'react-native';
import type { PriorClosedShift } from '../api/shifts';
import { GateFrame } from '../shift/GateFrame';
import { OpenShiftCard } from '../shift/OpenShiftCard';
import { OpenShiftPhone } from '../shift/OpenShiftPhone';
import type { GalleryPage } from './pages';

const nothing = () => {};
const prior: PriorClosedShift = {
  shift_id: '',
  closed_at: new Date(Date.now() - 36_000_000).toISOString(),
  cashier_name: 'Dimas',
  closed_by_name: 'Dimas',
  auto_closed: false,
  opening_float: 300_000,
  counted_cash: 412_500,
  variance: 0,
  net_sales_pretax: 4_386_000,
};
const form = { prior, cashMode: 'counted', busy: false, error: null, onOpen: nothing } as const;

export const pages: GalleryPage[] = [
  {
    title: 'Buka shift',
    full: true,
    render: () => (
      <View style={{ flex: 1 }}>
        <GateFrame staffName="Rani Puspita" onLock={nothing} isPhone={false}>
          <OpenShiftCard {...form} columns />
        </GateFrame>
      </View>
    ),
  },
  {
    title: 'Buka shift: HP',
    full: true,
    render: () => (
      <View style={{ flex: 1 }}>
        <GateFrame staffName="Rani Puspita" onLock={nothing} isPhone>
          <OpenShiftPhone {...form} error="Shift belum bisa dibuka." />
        </GateFrame>
      </View>
    ),
  },
];
