import { Pipe, type PipeTransform } from '@angular/core';

/** A list from its end to its start; the list itself stays as it is. */
@Pipe({ name: 'reverse' })
export class ReversePipe implements PipeTransform {
  transform<T>(list: readonly T[] | undefined): T[] | undefined {
    return list && [...list].reverse();
  }
}
