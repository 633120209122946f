// The till with live reload on port 4200; the simulated cloud service stands behind it on the next port.
import { spawn } from 'node:child_process';
import './npm.mjs';
import { ng } from './run.mjs';

const port = Number(process.env.POS_PORT ?? 4200);
/** @param {number} ownPort @param {string[]} args */
const start = (ownPort, ...args) =>
  spawn(process.execPath, args, { stdio: 'inherit', env: { ...process.env, POS_PORT: String(ownPort) } });
const children = [
  start(port + 1, '--import', 'tsx', 'simulator/main.ts', '--dev'),
  start(port, ng, 'serve', '--port', String(port), '--host', '127.0.0.1'),
];
const stop = () => children.forEach((child) => child.kill());
process.on('SIGINT', stop);
process.on('SIGTERM', stop);
children.forEach((child) => child.on('exit', stop));
