import { sendBookingMessages } from './booking/bookingMessages.ts';
import { endForgottenSeats } from './booking/endForgottenSeats.ts';
import { applyPlannedPrices } from './catalog/plannedPrices.ts';
import { noteAbsent, planComingClasses } from './classes/planClasses.ts';
import { remindOfClasses } from './classes/tellPlaces.ts';
import { forgetFormerRows } from './core/forgetFormerRows.ts';
import { forgetOldWords } from './core/newestWord.ts';
import type { TimedJob } from './core/timer.ts';
import { remindLatePayers } from './courses/remindPayers.ts';
import { mergeLateSales } from './customers/mergeCustomers.ts';
import { endLapsedRequests, endPauses } from './guests/endLapsedRequests.ts';
import { endUnpaidRounds } from './guests/endUnpaidRounds.ts';
import { forgetOldPhotos } from './hr/forgetPhotos.ts';
import { tellOverduePrints } from './kitchen/tellOverduePrints.ts';
import { tellOfEnds } from './membership/tellOfEnds.ts';
import { beginLaterOutlets } from './onboarding/newOutlet.ts';
import { offerNewModules } from './outlet/offerModules.ts';
import { hearOfLeftCodes } from './payment/hearOfLeftCodes.ts';
import { sendSalesSummaries } from './reports/sendSalesSummaries.ts';
import { closeForgottenShifts } from './shift/closeForgottenShifts.ts';
import { applyPlannedRecipes } from './stock/recipes/plannedRecipes.ts';
import { remindOfGoods } from './titipan/remindOfGoods.ts';

/** What the server does by itself when its time has come. One line for each. */
export const timedJobs: TimedJob[] = [
  applyPlannedPrices,
  applyPlannedRecipes,
  beginLaterOutlets,
  closeForgottenShifts,
  endForgottenSeats,
  endLapsedRequests,
  endPauses,
  endUnpaidRounds,
  forgetFormerRows,
  forgetOldPhotos,
  forgetOldWords,
  hearOfLeftCodes,
  mergeLateSales,
  noteAbsent,
  offerNewModules,
  planComingClasses,
  remindLatePayers,
  remindOfClasses,
  remindOfGoods,
  sendBookingMessages,
  sendSalesSummaries,
  tellOfEnds,
  tellOverduePrints,
];
