/*
 * Times by turns how long the till's intro and the empty page take until they can be touched, then
 * prints both medians and their ratio.
 */
import { fork } from 'node:child_process';
import { once } from 'node:events';
import { openUnwatchedBrowser } from './unwatched-browser.ts';
const servers = fork('bench/servers.ts', { execArgv: ['--import', 'tsx'] });
const [a] = await once(servers, 'message') as any;
const b = await openUnwatchedBrowser();
const html=`<script>localStorage.setItem('CapacitorStorage.use-token','true');localStorage.setItem('CapacitorStorage.access-token','${a.till.token}');</script>`;
const t:number[]=[], e:number[]=[];
for (let i=0;i<25;i++){ t.push(await b.timeToTouch(a.till.url,'app-intro-pos .go-on',html)); if(i==20) console.log((globalThis as any).log.replaceAll('|','\n')); e.push(await b.timeToTouch(a.empty,'app-empty button')); if(i==20) console.log((globalThis as any).log.replaceAll('|','\n'));}
/**
 * Drops the first five of 25 runs as warming up; index 10 of the sorted 20 is the upper of the two
 * middle values.
 */
const m=(x:number[])=>x.slice(5).sort((p,q)=>p-q)[10];
console.log(m(t),m(e),m(t)!/m(e)!);
await b.close(); servers.disconnect();
