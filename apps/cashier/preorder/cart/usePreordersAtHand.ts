import { preorderOn } from '@meradin/domain/outlet/serviceFeatures';
import { useEffect } from 'react';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { preorderBoard } from '../../api/preorder/board';
import { useTitipanSettings } from '../../api/titipan/useTitipanSettings';
import { usePrimedNota } from '../../titipan/intake/usePrimedNota';

/** Whatever it takes to order something, and to hand it over, is here before the first customer and without a connection. */
export function usePreordersAtHand(): void {
  const outlet = useTillOutlet();
  const isOn = preorderOn(outlet);
  const outletId = isOn ? outlet?.id : undefined;
  useTitipanSettings(outletId);
  usePrimedNota(outletId);
  useEffect(() => (outletId ? preorderBoard.keep(outletId) : undefined), [outletId]);
  // Switched off, it has the view for as long as there is something to hand over.
  const shopId = !isOn && outlet?.vertical === 'retail' ? outlet.id : undefined;
  useEffect(() => {
    if (!shopId) return;
    void preorderBoard.load(shopId).then(async (rows) => {
      if (!rows) await preorderBoard.refresh(shopId);
    });
  }, [shopId]);
}
