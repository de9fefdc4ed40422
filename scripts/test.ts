// Everything that has to be right before a change goes in. The last line says how many checks and tests passed.
import { spawn } from 'node:child_process';
import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { delimiter, join, resolve } from 'node:path';
import { needBrowser } from './browser';

interface Count {
  passed: number;
  failed: number;
}

process.env.PATH = `${resolve('node_modules/.bin')}${delimiter}${process.env.PATH}`;

function run(command: string, args: string[]): Promise<boolean> {
  return new Promise((done) => {
    const child = spawn(command, args, {
      stdio: ['ignore', 'inherit', 'inherit'],
      shell: process.platform === 'win32',
    });
    child.on('error', () => done(false));
    child.on('close', (code) => done(code === 0));
  });
}

/** A check that is one thing as a whole. */
async function check(command: string, args: string[]): Promise<Count> {
  const isFine = await run(command, args);
  return isFine ? { passed: 1, failed: 0 } : { passed: 0, failed: 1 };
}

/** Several runs may go on at the same time: each has a build of its own. */
async function buildApart(): Promise<Count> {
  const folder = await mkdtemp(join(tmpdir(), 'till-build-'));
  return check('npm', ['run', 'build', '--', folder]).finally(() => rm(folder, { recursive: true }));
}

/** Counts the tests; a run that broke off, or failed outside of them, is one failure more. */
async function tests(args: string[]): Promise<Count> {
  const folder = await mkdtemp(join(tmpdir(), 'till-tests-'));
  const file = join(folder, 'result.json');
  try {
    const isFine = await run('vitest', [
      'run',
      // What passes has nothing to say, however slow the machine.
      '--silent=passed-only',
      '--slowTestThreshold=20000',
      '--reporter=default',
      '--reporter=json',
      `--outputFile=${file}`,
      ...args,
    ]);
    const result = JSON.parse(await readFile(file, 'utf8').catch(() => '{}'));
    const { numPassedTests: passed = 0, numFailedTests: failed = 0 } = result;
    return { passed, failed: isFine || failed > 0 ? failed : 1 };
  } finally {
    await rm(folder, { recursive: true });
  }
}

const stages: [name: string, run: () => Promise<Count>][] = [
  [
    'Browser',
    async () => {
      process.env.TILL_BROWSER = needBrowser();
      return { passed: 0, failed: 0 };
    },
  ],
  ['Lint', () => check('biome', ['ci', '--diagnostic-level=error'])],
  ['Floors of the features', () => check('node', ['scripts/run.mjs', 'floors'])],
  ['Types', () => check('tsc', ['--noEmit'])],
  ['Build', buildApart],
  ['Unit tests', () => tests([])],
  // A fault of these is rare: fewer evenings would let it through. It may take two minutes.
  ['Evenings of two tills', () => check('node', ['scripts/run.mjs', 'simulate', '1000'])],
  ['End-to-end tests', () => tests(['--config', 'tests/vitest.config.ts'])],
];

const total: Count = { passed: 0, failed: 0 };
for (const [name, runStage] of stages) {
  console.log(`\n── ${name}`);
  const { passed, failed } = await runStage().catch((error: unknown) => {
    console.error(error);
    return { passed: 0, failed: 1 };
  });
  total.passed += passed;
  total.failed += failed;
  if (failed > 0) console.error(`${name}: ${failed} failed`);
}
console.log(`\n${total.passed} passed, ${total.failed} failed`);
process.exitCode = total.failed > 0 ? 1 : 0;
