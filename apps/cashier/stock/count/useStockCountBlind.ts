import { useTillOutlet } from '../../api/outlet/useTillOutlet';

/** Whoever counts sees only what was found. What the books say stands in the review. */
export const useStockCountBlind = (): boolean => useTillOutlet()?.stock_count_blind === true;
