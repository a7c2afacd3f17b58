import { type ComponentType, useEffect, useState } from 'react';
import { useTillPairing } from '../api/outlet/useTillOutlet';
import { useCostAccess } from '../catalog/costAccess';
import { madePrep } from '../catalog/editor/recipe/productionRequest';
import { useStore } from '../platform/createStore';
import { ArrivalSheet } from '../preorder/arrivals/ArrivalSheet';
import { peekStockEntryRequest, subscribeStockEntry } from '../shell/stockEntryRequest';
import { CountView } from './count/CountView';
import { DeliveriesView } from './deliveries/DeliveriesView';
import { ExpiryView } from './expiry/ExpiryView';
import { LeftBehindSheet } from './LeftBehindSheet';
import { LabelOffer } from './labels/LabelOffer';
import { StockMovementView } from './movement/StockMovementView';
import { ProductionView } from './production/ProductionView';
import { startProduction } from './production/productionDraft';
import { deliveries } from './receive/deliveries';
import { ReceiveView } from './receive/ReceiveView';
import { StockShelf } from './StockShelf';
import { SerialView } from './serials/SerialView';
import { stockDraft } from './stockDraft';
import { openStockPlace, type StockPlace, stockPlace } from './stockPlace';

const PLACES: Record<StockPlace, ComponentType> = {
  shelf: StockShelf,
  count: CountView,
  receive: ReceiveView,
  order: ReceiveView,
  deliveries: DeliveriesView,
  transfer: ReceiveView,
  expiry: ExpiryView,
  production: ProductionView,
  serials: SerialView,
  movement: StockMovementView,
};

/** Before anything is drawn: what was typed in an earlier run is there at once. */
function openDrafts(outletId: string): void {
  stockDraft.openFor(outletId);
  deliveries.openFor(outletId);
}

export function StockView() {
  const outletId = useTillPairing()?.outletId ?? '';
  useState(() => openDrafts(outletId));
  const place = useStore(stockPlace);
  const seesCosts = useCostAccess().visible;
  // An owner was here before, and the cashier who took over doesn't see what it cost.
  const isClosed = place === 'movement' && !seesCosts;
  useEffect(() => {
    if (isClosed) openStockPlace('shelf');
  }, [isClosed]);
  const Place = PLACES[isClosed ? 'shelf' : place];
  useEffect(() => {
    const lead = () => peekStockEntryRequest() && openStockPlace('shelf');
    lead();
    return subscribeStockEntry(lead);
  }, []);
  const made = useStore(madePrep);
  useEffect(() => {
    if (!made) return;
    madePrep.set(null);
    startProduction(made);
    openStockPlace('production');
  }, [made]);
  return (
    <>
      <Place />
      <LabelOffer />
      <LeftBehindSheet />
      <ArrivalSheet />
    </>
  );
}
