import { spawn } from 'node:child_process';

export const ng = 'node_modules/@angular/cli/bin/ng.js';

/**
 * Runs a command with its output held back.
 * @param {string} command @param {string[]} args @param {Record<string, string>} [env]
 * @returns {Promise<{ ok: boolean, output: string, seconds: number }>}
 */
export function capture(command, args, env = {}) {
  const started = Date.now();
  return new Promise((resolve) => {
    // npm is a script on Windows, which only a shell starts.
    const shell = process.platform === 'win32' && command === 'npm';
    const child = spawn(command, args, {
      env: { ...process.env, ...env },
      shell,
      stdio: ['ignore', 'pipe', 'pipe'],
    });
    let output = '';
    child.stdout.on('data', (text) => (output += text));
    child.stderr.on('data', (text) => (output += text));
    const end = (/** @type {boolean} */ ok) =>
      resolve({ ok, output, seconds: (Date.now() - started) / 1000 });
    child.on('error', (error) => {
      output += String(error);
      end(false);
    });
    child.on('close', (code) => end(code === 0));
  });
}

/**
 * One line while it works; the output only when it fails, and then the program ends.
 * @param {string} what @param {string} command @param {string[]} args @param {Record<string, string>} [env]
 */
export async function run(what, command, args, env) {
  console.log(`${what} …`);
  const { ok, output } = await capture(command, args, env);
  if (ok) return;
  console.error(`${output}\n${what} failed: see above.`);
  process.exit(1);
}

/**
 * Builds one configuration of angular.json into its folder below dist/.
 * @param {string} what @param {string} configuration
 */
export function build(what, configuration) {
  const args = [ng, 'build', `--configuration=${configuration}`];
  // Few large files instead of many small ones: the first screen stands a quarter earlier.
  return run(`Building ${what}`, process.execPath, args, { NG_BUILD_OPTIMIZE_CHUNKS: '1' });
}
