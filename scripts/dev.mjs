// The till with live reload on port 4200; the simulated cloud service stands behind it on port 4201.
import { spawn } from 'node:child_process';

const serve = ['node_modules/@angular/cli/bin/ng.js', 'serve', '--port', '4200', '--host', '127.0.0.1'];
const children = [['--import', 'tsx', 'simulator/main.ts', '--dev'], serve].map((args) =>
  spawn(process.execPath, args, { stdio: 'inherit' }),
);
const stop = () => children.forEach((child) => child.kill());
process.on('SIGINT', stop);
process.on('SIGTERM', stop);
children.forEach((child) => child.on('exit', stop));
