// First, since the toolkit's parts look at it as they load.
import './platform/runtimeKind';
import { registerRootComponent } from 'expo';
import { App } from './App';
import { cacheFormatters } from './shell/boot/cacheFormatters';
import { errorReporter } from './shell/boot/errorReporter';

errorReporter.init();
cacheFormatters();
registerRootComponent(errorReporter.wrapRoot(App));
