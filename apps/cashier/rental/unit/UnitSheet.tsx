/*
 * Shows one rental unit in a modal sheet for as long as its session lasts. UnitSheet renders
 * nothing until both the till's outlet and the rental config are known, then hands them to Unit.
 * Unit finds the table, derives its tile and passes that, with the controller's actions, to
 * RentalUnitHost. When the session has ended, or the page the sheet was opened for has closed, an
 * effect closes the sheet.
 */
import type { RentalConfig } from '@meradin/domain/rental/config';
import { useEffect, useEffectEvent, useMemo, useState } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { useTables } from '../../tables/useTables';
import { useRentalTiles } from '../board/useRentalTiles';
import { unitCodeOf } from '../session/unitCode';
import { useRentalConfig } from '../useRentalConfig';
import { RentalUnitHost } from './RentalUnitHost';
import { closeUnitPage, type UnitPage, useUnitPage } from './unitPage';
import { type BillRoads, useUnitController } from './useUnitController';

interface UnitSheetProps {
  tableId: string;
  /** Opened for this alone, the sheet closes with it. */
  page?: UnitPage;
  roads: BillRoads;
  onClose: () => void;
}

/** A unit whose guests are being served: half an hour more, and the order goes on. */
export function UnitSheet(props: UnitSheetProps) {
  const outletId = useTillPairing()?.outletId;
  const { config } = useRentalConfig();
  return outletId && config ? <Unit outletId={outletId} config={config} {...props} /> : null;
}

function Unit(props: UnitSheetProps & { outletId: string; config: RentalConfig }) {
  const { outletId, config, page, roads } = props;
  const { height } = useWindowDimensions();
  // The prop gives the first unit shown. After that onMoved sets the state, so the sheet stays
  // with guests who change units.
  const [tableId, show] = useState(props.tableId);
  const { data } = useTables(outletId);
  const units = useMemo(() => data?.filter(({ id }) => id === tableId) ?? [], [data, tableId]);
  const [tile] = useRentalTiles(outletId, config, units);
  const actions = useUnitController(unitCodeOf, roads);
  const close = () => {
    closeUnitPage();
    props.onClose();
  };
  const isPageOpen = useUnitPage(tableId) !== null;
  // While the tile is still undefined its session isn't null, so a unit whose tables are loading
  // doesn't count as over and close the sheet.
  const isOver = (page !== undefined && !isPageOpen) || tile?.session === null;
  // close is a new function on every render. As an effect event it stays current without being a
  // dependency, so the effect runs when isOver changes.
  const leave = useEffectEvent(close);
  useEffect(() => {
    if (isOver) leave();
  }, [isOver]);
  if (!tile || isOver) return null;
  const code = unitCodeOf(tableId);
  return (
    <ModalSheet title={code} scroll={false} maxHeightPct={0.92} onClose={close}>
      <View style={{ flexShrink: 1, height: Math.min(page === 'time' ? 420 : 620, height * 0.8) }}>
        <RentalUnitHost
          isTitled
          outletId={outletId}
          tile={tile}
          code={code}
          config={config}
          actions={actions}
          onClose={close}
          onMoved={show}
        />
      </View>
    </ModalSheet>
  );
}
