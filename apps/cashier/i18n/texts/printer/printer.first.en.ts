import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './printer.first.id';

export const texts: SameKeys<typeof id> = {
  'printer.connectFirst': 'There is no receipt printer yet',
  'printer.connectNow': 'Connect',
  'printer.error.noPrinter': 'No printer is set up yet.',
  'printer.error.noPaper': 'The printer is out of paper.',
  'printer.error.oldTicket': 'This ticket is old. Ask the kitchen first.',
  'printer.error.interrupted': 'The app closed before this was printed.',
  'printer.error.failed': 'Printing failed.',
  'printer.error.unsupported': 'This device can’t use that printer.',
  'printer.error.noAddress': 'The printer has no IP address.',
  'printer.error.badPort': 'The printer’s port isn’t valid.',
  'printer.error.connectFailed': 'The printer can’t be reached.',
  'printer.error.noAnswerTpl': 'The printer did not answer within {n} s.',
  'printer.error.sendFailed': 'The slip did not reach the printer.',
  'printer.btPermission.denied': 'Allow Bluetooth for Meradin in the device’s settings, then try again.',
  'printer.btPermission.requestFailedTpl': 'Could not ask for Bluetooth permission: {reason}',
  'printer.web.unreachable': '{name} doesn’t answer. Check that it is on.',
  'printer.web.unreachableNoName': 'The printer doesn’t answer. Check that it is on.',
  'printer.web.stuck': '{name} stopped halfway. Check its paper and lid.',
  'printer.web.stuckNoName': 'The printer stopped halfway. Check its paper and lid.',
  'printer.web.needsGrant':
    'The browser no longer has access to {name}. Choose it again in Settings › Printer.',
  'printer.web.needsGrantNoName':
    'The browser no longer has access to the printer. Choose it again in Settings › Printer.',
  'printer.web.usbBlocked':
    'Another program is using {name}. On Windows, connect it by Bluetooth or serial port.',
  'printer.web.usbBlockedNoName':
    'Another program is using the printer. On Windows, connect it by Bluetooth or serial port.',
  'printer.web.notOpen':
    'The server isn’t open to {name}. Check its address, or ask whoever installed the server to open it.',
  'printer.web.notOpenNoName':
    'The server isn’t open to this printer. Check its address, or ask whoever installed the server to open it.',
  'printer.web.serverAway':
    'This till has no connection to the server, so {name} can’t print yet. Print again once it is back.',
  'printer.web.serverAwayNoName':
    'This till has no connection to the server, so the printer can’t print yet. Print again once it is back.',
  'printer.job.drawer': 'Open drawer',
  'printerCard.cause.partial_print.title': 'Only partly printed',
  'printerCard.cause.partial_print.advice': 'Look at the paper, and print again if needed.',
  'printerCard.cause.usb_permission.title': 'USB isn’t allowed yet',
  'printerCard.cause.usb_permission.advice': 'Unplug the cable, plug it in again and tap Allow.',
  'printerCard.cause.usb_detached.title': 'USB cable is out',
  'printerCard.cause.usb_detached.advice': 'Plug it in again and check that the printer is on.',
  'printerCard.cause.link_dropped.title': 'Connection lost',
  'printerCard.cause.link_dropped.advice': 'Move closer to the printer, then print again.',
  'printerCard.cause.no_answer.title': 'The printer doesn’t answer',
  'printerCard.cause.no_answer.advice': 'Check that it is on and has paper, then print again.',
  'printerCard.cause.bluetooth_off.title': 'Bluetooth is off',
  'printerCard.cause.bluetooth_off.advice': 'Turn on Bluetooth on this device, then print again.',
  'printerCard.cause.other.title': 'Could not print',
  'printerCard.cause.other.advice': 'Try printing again.',

  'onb.printer.unsupportedDetail': 'This version of the app can’t use printers yet. Update the app first.',
  'print.unsupported.body':
    "This browser can't use receipt printers. Use the Android app, or Chrome or Edge on a computer.",
};
