import { notFound } from './refusal.ts';
import type { World } from './world.ts';

/** Work that the service does behind the till's back. */
export interface Task {
  /** How often somebody has to ask before it is done. */
  polls: number;
  /** Ends the work; what it throws is its failure. */
  finish: () => Record<string, unknown>;
}

type TaskState =
  | { status: 'running' }
  | { status: 'failed'; reason: string }
  | { status: 'completed'; result: Record<string, unknown> };

const POLLS = 2;

export function startTask(world: World, finish: Task['finish']): { task_id: string } {
  const id = String(world.tasks.size + 1);
  world.tasks.set(id, { polls: POLLS, finish });
  return { task_id: id };
}

export function pollTask(world: World, id = ''): TaskState {
  const task = world.tasks.get(id);
  if (!task) throw notFound();
  task.polls -= 1;
  if (task.polls > 0) return { status: 'running' };
  try {
    const result = task.finish();
    // Asking again tells the same, and does nothing twice.
    task.finish = () => result;
    return { status: 'completed', result };
  } catch (error) {
    return { status: 'failed', reason: (error as Error).message };
  }
}
