import type { BookingBlock } from '@meradin/domain/booking/day/board';
import { dropTarget } from '@meradin/domain/booking/day/moves';
import { useMemo, useRef, useState } from 'react';
import { PanResponder } from 'react-native';
import { releaseFocus } from '../../kit/releaseFocus';
import { BOARD_PX_PER_MIN } from './boardSize';

interface Carried {
  block: BookingBlock;
  staffId: string;
}

interface Ground {
  staffIds: readonly string[];
  columnWidth: number;
  stepMin: number;
  midnightMs: number;
  window: { fromMin: number; toMin: number };
  /** Wherever the block would come down by now. */
  onCarry: (staffId: string, minute: number) => void;
}

/** Lets a block that was lifted go along with the finger. Nothing else may scroll meanwhile. */
export function useCarry(ground: Ground) {
  const on = useRef(ground);
  on.current = ground;
  const [isLifted, setLifted] = useState(false);
  const hand = useRef<(Carried & { place: string }) | null>(null);
  const carry = useMemo(() => {
    const letGo = () => {
      if (hand.current) releaseFocus();
      hand.current = null;
      setLifted(false);
    };
    const responder = PanResponder.create({
      onMoveShouldSetPanResponderCapture: () => hand.current !== null,
      onPanResponderMove: (_event, { dx, dy }) => {
        if (!hand.current) return;
        const { block, staffId } = hand.current;
        const { staffIds, midnightMs, onCarry, ...room } = on.current;
        const minuteOf = (ms: number) => Math.round((ms - midnightMs) / 60_000);
        const startMin = minuteOf(block.fromMs);
        const target = dropTarget({
          ...room,
          staffIds,
          fromColumn: staffIds.indexOf(staffId),
          dx,
          dy,
          startMin,
          pxPerMin: BOARD_PX_PER_MIN,
          durationMin: minuteOf(block.untilMs) - startMin,
        });
        const place = target ? `${target.staffId} ${target.atMin}` : '';
        if (!target || place === hand.current.place) return;
        hand.current.place = place;
        onCarry(target.staffId, target.atMin);
      },
      onPanResponderRelease: letGo,
      onPanResponderTerminate: letGo,
      onPanResponderTerminationRequest: () => false,
    });
    return {
      // Also when it was only lifted, and never moved.
      handlers: { ...responder.panHandlers, onTouchEnd: letGo, onTouchCancel: letGo, onMouseUp: letGo },
      lift: (block: BookingBlock, staffId: string) => {
        hand.current = { block, staffId, place: '' };
        setLifted(true);
      },
    };
  }, []);
  return { ...carry, isLifted };
}
