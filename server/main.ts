/*
 * Starts the app's server from the environment's settings and runs it until a signal comes.
 * Without a school service it creates a sample school, and with --dev it serves the live sources
 * instead of the built files in dist. All of these must be ready before the server is made from
 * them.
 */
import type { AddressInfo } from 'node:net';
import { createSampleSchool, sampleAccounts } from '../sample-school';
import { keptKey } from '../sample-school/service/key';
import { serveFiles } from './files';
import { createAppServer } from './server';
import { readSettings, type Settings } from './settings';

function settingsOrStop(): Settings {
  try {
    return readSettings(process.env);
  } catch (error) {
    console.error(error instanceof Error ? error.message : error);
    process.exit(1);
  }
}

const settings = settingsOrStop();
const isDevelopment = process.argv.includes('--dev');
const sample = settings.schoolService
  ? undefined
  : createSampleSchool({ children: settings.sampleChildren, key: keptKey(), isLogged: false });

/**
 * Imported only with --dev, so a normal start doesn't load Vite.
 */
const appFiles = isDevelopment
  ? await (await import('./development')).serveSources(settings.page)
  : serveFiles('dist', settings);

const { server, stop } = createAppServer({ settings, sample, appFiles });

server.on('error', (error: NodeJS.ErrnoException) => {
  const isTaken = error.code === 'EADDRINUSE';
  console.error(isTaken ? `Port ${settings.port} is taken; set PORT to another.` : error.message);
  process.exit(1);
});

server.listen(settings.port, settings.host, () => {
  // Asks the server itself, since for port 0 the system picks one.
  const { port } = server.address() as AddressInfo;
  const host = settings.host === '127.0.0.1' ? 'localhost' : settings.host;
  console.log(`\nThe app runs at http://${host}:${port}\n`);
  if (sample) {
    console.log('It shows the sample school. Sign in with:');
    console.table(sampleAccounts);
  } else if (!settings.faceService) {
    console.log('FACE_SERVICE is not set: nobody is recognised by their face.');
  }
});

/**
 * When the first signal came. Another after 100 ms is ignored; one after 800 ms ends the process
 * at once with 1, without waiting for stop.
 */
let stopping: number | undefined;
for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.on(signal, async () => {
    if (stopping === undefined) {
      stopping = Date.now();
      await stop();
      process.exit(0);
    }
    // npm and tsx pass on what has come here already. A later one is a second Ctrl+C.
    if (Date.now() - stopping > 500) process.exit(1);
  });
}
