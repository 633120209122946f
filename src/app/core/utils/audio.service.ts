import { Injectable } from '@angular/core';
import { delay } from './browser';

/** Short square-wave tones. */
@Injectable({ providedIn: 'root' })
export class AudioService {
  private context: AudioContext | null = null;

  beep(): void {
    void this.playAudio(10, 800, 10);
  }
  longBeep(): void {
    void this.playAudio(10, 800, 50);
  }
  doubleLongBeep(): void {
    this.repeat(2, () => this.longBeep());
  }
  errorBeep(): void {
    void this.playAudio(10, 500, 100);
  }
  doubleErrorBeep(): void {
    this.repeat(2, () => this.errorBeep());
  }
  tripleErrorBeep(): void {
    this.repeat(3, () => this.errorBeep());
  }

  /** Settles 200 ms after the tone's end. A tone that can't be played is skipped. */
  async playAudio(volume = 100, frequency = 440, duration = 200): Promise<true> {
    try {
      this.context ??= new AudioContext();
      // Browsers hold the sound back until the page has been touched; a late beep would mean nothing.
      if (this.context.state === 'suspended') await Promise.race([this.context.resume(), delay(50)]);
      if (this.context.state === 'running')
        await this.playTone(this.context, volume || 100, frequency || 440, duration || 200);
    } catch {
      // No audio output.
    }
    await delay(200);
    return true;
  }

  private async playTone(
    context: AudioContext,
    volume: number,
    frequency: number,
    duration: number,
  ): Promise<void> {
    const tone = context.createOscillator();
    const gain = context.createGain();
    tone.type = 'square';
    tone.frequency.value = frequency;
    gain.gain.value = volume * 0.01;
    tone.connect(gain).connect(context.destination);
    tone.start();
    tone.stop(context.currentTime + duration / 1000);
    await delay(duration);
  }

  private repeat(times: number, beep: () => void): void {
    for (let turn = 0; turn < times; turn++) setTimeout(beep, turn * 300);
  }
}
