// First, since the toolkit's parts look at it as they load.
import './platform/runtimeKind';
// From here on, errors that nobody catches are remembered.
import './shell/clientErrors';
import { registerRootComponent } from 'expo';
import { App } from './App';
import { startKitchen } from './kitchen/startKitchen';
import { drawFirstScreenFirst } from './platform/firstScreen';
import { keepTimersSteady } from './platform/steadyTimers';
import { startPrinting } from './printer/startPrinting';
import { startSessions } from './session/startSessions';
import { cacheFormatters } from './shell/boot/cacheFormatters';
import { errorReporter } from './shell/boot/errorReporter';
import { bootstrapDebugOffline } from './shell/debugOffline';
import { bootstrapSoundPreference } from './shell/newOrderChime';
import { startShifts } from './shift/startShifts';
import { startSelling } from './submit/startSelling';
import { startSync } from './sync/startSync';
import { startTableMode } from './tableMode/startTableMode';
import { wireKurangiAnimasi } from './tables/wireKurangiAnimasi';
import { startTransactions } from './transactions/startTransactions';

keepTimersSteady();
drawFirstScreenFirst();
errorReporter.init();
cacheFormatters();
startSessions();
startShifts();
startSelling();
startSync();
startPrinting();
startKitchen();
startTransactions();
startTableMode();
wireKurangiAnimasi();
void bootstrapDebugOffline();
void bootstrapSoundPreference();
registerRootComponent(errorReporter.wrapRoot(App));
